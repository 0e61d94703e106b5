/*
 * Asks for a reason in a text field and hands it back through the promise of `openDialog`. The
 * text lives in the component's state until the confirming button passes it to `layer.close`,
 * which settles that promise.
 */
import { useState } from "react";
import { navigator } from "@/core/navigator";
import { LayerTitle, useLayer } from "@/core/navigator_hooks";
import { TextBox } from "../text_box";
import { quietLook, VelmoraLongButton } from "../velmora_long_button";

const LONGEST = 300;

/**
 * Resolves to the text as it was typed, which may be an empty string, or to null when the dialog
 * is cancelled. A caller has to tell the two apart.
 */
export const showInputReasonAlert = () => navigator.openDialog<string>(<InputReason />);

function InputReason() {
  const layer = useLayer();
  const [reason, setReason] = useState("");
  return (
    // Beside a keyboard on a small screen the field gives way, and the buttons stay in reach.
    <div className="flex max-h-[calc(98*var(--seen))] w-327 flex-col rounded-20 bg-white p-20">
      <LayerTitle className="text-20 font-medium">输入不合适理由</LayerTitle>
      <TextBox
        autoFocus
        className="mt-16 h-211 min-h-44"
        placeholder="请简单描述您觉着不合适的点…"
        aria-label="不合适理由"
        maxLength={LONGEST}
        value={reason}
        onChange={setReason}
      />
      <div className="mt-16 flex gap-10">
        <VelmoraLongButton title="取消" className="flex-1" {...quietLook} onPressed={() => layer.close()} />
        <VelmoraLongButton title="确定" className="flex-2" onPressed={() => layer.close(reason)} />
      </div>
    </div>
  );
}
