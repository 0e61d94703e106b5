import { Radio } from "@base-ui/react/radio";
import { RadioGroup } from "@base-ui/react/radio-group";
import { useState } from "react";
import { SheetTitle, useLayer } from "@/core/navigator_view";
import type { DefaultModel } from "@/model/default_model";
import { ChoiceMark } from "../velmora_choice";
import { VelmoraLongButton } from "../velmora_long_button";
import { BaseBottomWidget } from "./base_bottom_widget";

export function ReportPicker({ reasons }: { reasons: DefaultModel[] }) {
  const layer = useLayer();
  const [chosen, setChosen] = useState(0);
  return (
    <BaseBottomWidget className="px-24 pt-25 pb-24">
      <SheetTitle className="text-22">具体情况说明</SheetTitle>
      <RadioGroup
        aria-label="具体情况"
        value={chosen}
        onValueChange={setChosen}
        className="relative mt-16 min-h-0 flex-1 scrolls-y"
      >
        {reasons.map((reason, index) => (
          <Radio.Root
            key={reason.code}
            value={index}
            className="flex cursor-pointer items-center justify-between gap-12 py-12 text-16"
          >
            {reason.name}
            <ChoiceMark isChosen={index === chosen} size={22} />
          </Radio.Root>
        ))}
      </RadioGroup>
      <VelmoraLongButton title="确定" className="mt-12" onPressed={() => layer.close(reasons[chosen] ?? null)} />
    </BaseBottomWidget>
  );
}
