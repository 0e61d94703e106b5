/*
 * Shows the reasons against a post and closes its layer with the one tapped. The tap marks the
 * row, locks the list and, for OTHER, waits for the user's own words before closing.
 */
import { useState } from "react";
import { useLayer } from "@/core/navigator_hooks";
import { VelmoraDialog } from "../velmora_dialog";
import { RowSheet } from "./row_sheet";

const OTHER = "其它原因";
/** Long enough to see the tick move. */
const PAUSE = 200;

/** One tap answers: the sheet hands back the reason and goes. */
export function Inappropriate({ postName }: { postName: string }) {
  const layer = useLayer();
  const reasons = [`对 ${postName} 不感兴趣`, "薪资不匹配", "学历不匹配", "工作年限不匹配", OTHER];
  const [chosen, setChosen] = useState(reasons[0]);
  const [isAnswered, setAnswered] = useState(false);

  const choose = async (reason: string) => {
    // The sheet stays up during PAUSE and while the input dialog is open; further taps must not
    // change the answer.
    if (isAnswered) return;
    setChosen(reason);
    setAnswered(true);
    const answer = reason === OTHER ? await VelmoraDialog.showInputReasonAlert() : reason;
    // No words from the dialog means closing without an answer, and without the pause.
    if (answer) setTimeout(() => layer.close(answer), PAUSE);
    else layer.close();
  };

  return (
    <RowSheet
      title="选择原因，减少不合适职位推荐"
      rows={reasons}
      isCurrent={(reason) => reason === chosen}
      text={(reason) => reason}
      onChoose={choose}
    />
  );
}
