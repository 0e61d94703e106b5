/*
 * Opens a dialog of thanks that going back doesn't dismiss. The evidence form's submit task waits
 * for it to close and only then closes the form.
 */
import { CircleCheck } from "lucide-react";
import { navigator } from "@/core/navigator";
import { LayerTitle, useLayer } from "@/core/navigator_hooks";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";

/** Says that a complaint has arrived, until that is confirmed. */
export const showComplaintThanks = () => navigator.openDialog(<ComplaintThanks />, { dismissible: false });

function ComplaintThanks() {
  // This is the dialog's own layer, so closing it from the button ends the wait in submit.
  const layer = useLayer();
  return (
    <div className="w-295 rounded-12 bg-white p-24 text-center">
      <CircleCheck className="mx-auto size-50 fill-[#37C943] text-white" strokeWidth={1.6} />
      <LayerTitle className="mt-12 text-18 font-bold">提交成功</LayerTitle>
      <p className="mt-12 mb-24 text-14 leading-21 text-pretty text-ink-soft">
        感谢您的举报，我们将在 24h 内核实并向您作出反馈，在此期间您无需重复举报。
      </p>
      <VelmoraLongButton title="确认" onPressed={() => layer.close()} />
    </div>
  );
}
