import { useState } from "react";
import { SheetTitle, useLayer } from "@/core/navigator_view";
import type { DefaultModel } from "@/model/default_model";
import { afterTap } from "../after_tap";
import { Chip } from "../chip";
import { VelmoraLongButton } from "../velmora_long_button";
import { VelmoraToast } from "../velmora_toast";
import { BaseBottomWidget } from "./base_bottom_widget";

const MOST = 20;

interface Props {
  /** Certificates chosen already, those of this one included. */
  count: number;
  chosen: DefaultModel[];
  levels: DefaultModel[];
}

export function CertificationLevel({ count, chosen: before, levels }: Props) {
  const layer = useLayer();
  const [chosen, setChosen] = useState(before);
  const elsewhere = count - before.length;

  const toggle = (level: DefaultModel) => {
    const after = afterTap(chosen, level, MOST - elsewhere, ({ code }) => code);
    if (after) setChosen(after);
    else VelmoraToast.show(`最多选择${MOST}个资格证书`);
  };

  return (
    <BaseBottomWidget maxHeight={314} showCancelIcon className="px-24 pb-40">
      <SheetTitle className="text-22 font-semibold">证书等级</SheetTitle>
      <div className="my-20 flex min-h-0 flex-1 flex-wrap content-start gap-x-16 gap-y-14 scrolls-y">
        {levels.map((level) => (
          <Chip
            key={level.code}
            text={level.name}
            isChosen={chosen.some(({ code }) => code === level.code)}
            onTap={() => toggle(level)}
          />
        ))}
      </div>
      <VelmoraLongButton title="确定" onPressed={() => layer.close(chosen)} />
    </BaseBottomWidget>
  );
}
