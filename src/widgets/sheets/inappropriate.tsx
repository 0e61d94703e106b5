import { Drawer } from "@base-ui/react/drawer";
import { useState } from "react";
import { useLayer } from "@/core/navigator_view";
import { VelmoraDialog } from "../velmora_dialog";
import { VelmoraImage } from "../velmora_image";
import { BaseBottomWidget } from "./base_bottom_widget";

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
    if (isAnswered) return;
    setChosen(reason);
    setAnswered(true);
    const answer = reason === OTHER ? await VelmoraDialog.showInputReasonAlert() : reason;
    if (answer) setTimeout(() => layer.close(answer), PAUSE);
    else layer.close();
  };

  return (
    <BaseBottomWidget maxHeight={392} className="px-24 pt-24">
      <Drawer.Title className="text-20 font-medium">选择原因，减少不合适职位推荐</Drawer.Title>
      <div className="mt-12 min-h-0 flex-1 scrolls-y whitespace-pre-wrap">
        {reasons.map((reason) => (
          <button
            key={reason}
            type="button"
            aria-pressed={reason === chosen}
            className="flex min-h-56 w-full items-center justify-between gap-12 py-8 text-left text-16"
            onClick={() => choose(reason)}
          >
            {reason}
            {reason === chosen && <VelmoraImage source="assets/images/selected_check.svg" width={24} height={24} />}
          </button>
        ))}
      </div>
    </BaseBottomWidget>
  );
}
