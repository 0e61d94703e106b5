/*
 * Shows something that needs no decision, above a single button that closes it. `Notice` supplies
 * the frame, the button and the dialog's name, and the two dialogs below it only fill in their
 * content. They reach their layer through `useLayer`, so they have to be opened as dialogs.
 */
import type { ReactNode } from "react";
import { useLayer } from "@/core/navigator_hooks";
import { SourceType, VelmoraImage } from "../velmora_image";

interface NoticeProps {
  okText?: string;
  okColor?: string;
  onOk?: () => void;
  children: ReactNode;
}

/** The frame of a dialog that shows something and is then known: `navigator.openDialog(<Notice>…</Notice>)`. */
export function Notice({ okText = "知道了", okColor = "#037AFF", onOk, children }: NoticeProps) {
  const layer = useLayer();
  return (
    <div className="w-295 overflow-hidden rounded-20 bg-white">
      <div id={layer.titleId}>{children}</div>
      <button
        type="button"
        className="h-50 w-full border-t-[0.3px] border-[#979797]/60 text-14 presses-row"
        style={{ color: okColor }}
        onClick={() => {
          // `onOk` belongs to this button alone: a dialog that goes by the back key doesn't call
          // it.
          layer.close();
          onOk?.();
        }}
      >
        {okText}
      </button>
    </div>
  );
}

/**
 * The text stands in braces because JSX would trim the two spaces that indent it, and
 * `whitespace-pre-wrap` keeps them on the screen.
 */
export const AuthenticationTipsDialog = ({ onOk }: { onOk: () => void }) => (
  <Notice onOk={onOk}>
    <p className="px-25 py-30 text-14 leading-21 whitespace-pre-wrap text-ink-soft">
      {"  请确保此账号为本人验证，平台不支持为他人验证。若他人代认证发生一切法律责任，将由您与实际使用者共同承担。"}
    </p>
  </Notice>
);

export const SampleLicenseDialog = () => (
  <Notice>
    <div className="p-25">
      <VelmoraImage source="assets/images/sample_license.png" sourceType={SourceType.IMAGE} alt="营业执照示例" />
    </div>
  </Notice>
);
