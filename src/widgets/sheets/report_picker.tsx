/*
 * Lets the user mark one reason and closes with it when the button is pressed; taps on rows only
 * move the mark.
 */
import { useState } from "react";
import { useLayer } from "@/core/navigator_hooks";
import type { DefaultModel } from "@/model/default_model";
import { ChoiceRows } from "../choice_rows";
import { VelmoraLongButton } from "../velmora_long_button";
import { USUAL_HEIGHT } from "./base_bottom_widget";
import { TitledSheet } from "./titled_sheet";

export function ReportPicker({ reasons }: { reasons: DefaultModel[] }) {
  const layer = useLayer();
  // The first reason is chosen from the start, so the button can answer at once; with an empty
  // list it answers null.
  const [chosen, setChosen] = useState(reasons[0] ?? null);
  return (
    <TitledSheet
      title="具体情况说明"
      isLeft
      canClose={false}
      height={USUAL_HEIGHT}
      footer={<VelmoraLongButton title="确定" onPressed={() => layer.close(chosen)} />}
    >
      <ChoiceRows label="具体情况" rows={reasons} chosen={chosen} onChoose={setChosen}>
        {({ name }) => name}
      </ChoiceRows>
    </TitledSheet>
  );
}
