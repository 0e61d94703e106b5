import { type ReactNode, useRef } from "react";
import { device } from "@/platform/device/device";
import { VelmoraLongButton } from "../velmora_long_button";
import { VelmoraToast } from "../velmora_toast";
import { TitledSheet } from "./titled_sheet";

export interface InBrowserProps {
  /** What can't be done here. */
  title: string;
  /** Where it can; the app's own unless said otherwise. */
  address?: string;
  /** What else helps. */
  children?: ReactNode;
}

export function InBrowserSheet({ title, address = location.origin, children }: InBrowserProps) {
  const line = useRef<HTMLParagraphElement>(null);
  const copy = async () => {
    const isCopied = (await device.copy(address)) || copyMarked(line.current!);
    VelmoraToast.show(isCopied ? "复制成功" : "复制失败，请长按网址复制");
  };
  return (
    <TitledSheet
      title={title}
      footer={<VelmoraLongButton title="复制网址" onPressed={copy} />}
      className="flex flex-col gap-12 pt-12 pb-24 text-center text-14 text-ink-soft"
    >
      <p>请在{device.browserName}中打开</p>
      <p
        ref={line}
        className="max-h-120 shrink-0 scrolls-y rounded-8 bg-ground p-12 text-left break-all text-ink select-text"
      >
        {address}
      </p>
      {children}
    </TitledSheet>
  );
}

/** The older way, which web views leave open. What can't be copied stays marked. */
function copyMarked(text: HTMLElement): boolean {
  getSelection()?.selectAllChildren(text);
  return document.execCommand("copy");
}
