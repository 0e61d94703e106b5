import { Radio } from "@base-ui/react/radio";
import { RadioGroup } from "@base-ui/react/radio-group";
import { useState } from "react";
import { useLayer } from "@/core/navigator_view";
import type { DefaultModel } from "@/model/default_model";
import { ChoiceMark } from "../velmora_choice";
import { VelmoraLongButton } from "../velmora_long_button";
import { USUAL_HEIGHT } from "./base_bottom_widget";
import { TitledSheet } from "./titled_sheet";

export function ReportPicker({ reasons }: { reasons: DefaultModel[] }) {
  const layer = useLayer();
  const [chosen, setChosen] = useState(0);
  return (
    <TitledSheet
      title="具体情况说明"
      titleClass="text-22"
      isLeft
      canClose={false}
      height={USUAL_HEIGHT}
      footer={<VelmoraLongButton title="确定" onPressed={() => layer.close(reasons[chosen] ?? null)} />}
    >
      <RadioGroup aria-label="具体情况" value={chosen} onValueChange={setChosen}>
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
    </TitledSheet>
  );
}
