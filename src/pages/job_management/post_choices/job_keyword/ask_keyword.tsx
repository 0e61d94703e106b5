import { useState } from "react";
import { useLayer } from "@/core/navigator_hooks";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { TextInput } from "@/widgets/velmora_text_field";

const HINT = "请输入自定义招聘偏好";

/** A keyword of the recruiter's own, which may be empty; null when they leave without one. */
export async function askKeyword(): Promise<string | null> {
  let keyword = "";
  const tell = (text: string) => {
    keyword = text.trim();
  };
  const isConfirmed = await VelmoraDialog.showNormalAlert({ title: "提示", contentWidget: <Field onChange={tell} /> });
  return isConfirmed ? keyword : null;
}

function Field({ onChange }: { onChange: (text: string) => void }) {
  const layer = useLayer();
  const [text, setText] = useState("");
  return (
    <TextInput
      autoFocus
      enterKeyHint="done"
      placeholder={HINT}
      aria-label={HINT}
      maxLength={20}
      // A post's keywords are joined by commas.
      filter={(text) => text.replaceAll(",", "，")}
      className="h-44 w-full rounded-4 border border-ink-soft px-12 text-14 text-ink"
      value={text}
      onChange={(text) => {
        setText(text);
        onChange(text);
      }}
      onSubmitted={() => layer.close(true)}
    />
  );
}
