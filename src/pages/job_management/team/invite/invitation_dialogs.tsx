/*
 * Builds the two questions of an invitation: one shows the number before a text message goes out,
 * the other shows the QR code before it is saved.
 */
import { useEffect, useState } from "react";
import { VelmoraDialog } from "@/widgets/velmora_dialog";

/** True when the text message is to be sent. */
export const confirmSms = (phone: string) =>
  VelmoraDialog.showAlert({
    title: "短信邀请",
    contentWidget: (
      <>
        <p className="rounded-8 border border-line py-10 text-18 text-ink">{phone}</p>
        <p className="mt-12 text-12 text-balance text-ink-faint">系统将会为您输入的手机号码，发送短信链接邀请。</p>
      </>
    ),
    okText: "确认发送",
    cancelText: "取消",
    dismissOnTouchOutside: true,
  });

/** True when the code is to be saved. */
export const showQrCode = (code: File, phone: string) =>
  VelmoraDialog.showAlert({
    contentWidget: (
      <>
        <Picture file={code} />
        <p className="mt-12">受邀人手机号: {phone}</p>
      </>
    ),
    okText: "保存到相册",
    cancelText: "取消",
    dismissOnTouchOutside: true,
  });

function Picture({ file }: { file: File }) {
  // The function given to `useState` makes the URL at mounting and not again at each render.
  const [address] = useState(() => URL.createObjectURL(file));
  // An object URL keeps its file in memory until it is revoked, so this is done when the picture
  // goes away.
  useEffect(() => () => URL.revokeObjectURL(address), [address]);
  return <img src={address} alt="邀请二维码" className="mx-auto size-180 rounded-8 border border-line p-4" />;
}
