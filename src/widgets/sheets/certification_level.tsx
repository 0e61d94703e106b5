import { Drawer } from "@base-ui/react/drawer";
import { useState } from "react";
import { useLayer } from "@/core/navigator_view";
import type { DefaultModel } from "@/model/default_model";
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
  const total = count + chosen.length - before.length;

  const toggle = (level: DefaultModel) => {
    const others = chosen.filter(({ code }) => code !== level.code);
    if (others.length < chosen.length) setChosen(others);
    else if (total >= MOST) VelmoraToast.show(`最多选择${MOST}个资格证书`);
    else setChosen([...chosen, level]);
  };

  return (
    <BaseBottomWidget maxHeight={314} showCancelIcon className="px-24 pb-40">
      <Drawer.Title className="text-22 font-semibold">证书等级</Drawer.Title>
      <div className="my-20 flex min-h-0 flex-1 flex-wrap content-start gap-x-16 gap-y-14 scrolls-y">
        {levels.map((level) => {
          const isChosen = chosen.some(({ code }) => code === level.code);
          return (
            <button
              key={level.code}
              type="button"
              aria-pressed={isChosen}
              className={`h-fit rounded-4 border-[0.5px] px-10 py-8 text-13 ${isChosen ? "border-[#F53939] bg-[#FE7575]/20 text-brand" : "border-ground bg-ground"}`}
              onClick={() => toggle(level)}
            >
              {level.name}
            </button>
          );
        })}
      </div>
      <VelmoraLongButton title="确定" onPressed={() => layer.close(chosen)} />
    </BaseBottomWidget>
  );
}
