import { useEffect, useState } from "react";
import { Spinner } from "@/core/spinner";
import { canOpen } from "@/widgets/can_open";
import { openOutside } from "./in_browser";
import { FailedList, ListNotice } from "./no_data_widget";

export const isDocument = (url: string) => /\.(pdf|docx?)(?=[?#]|$)/i.test(url);

/** The browser would say of anything else, in its own words, that it is broken. */
const isPdf = (bytes: ArrayBuffer) => new TextDecoder("latin1").decode(bytes.slice(0, 1024)).includes("%PDF-");

/** An iPhone, the only one that knows this property, shows nothing but the first page in a frame. */
const drawsPdfs = () => navigator.pdfViewerEnabled && !CSS.supports("-webkit-touch-callout", "none");

interface DocumentProps {
  url: string;
  title: string;
  onRetry: () => void;
}

/** A PDF is shown where the browser draws all of it; any other document is left to an app that knows it. */
export function DocumentView({ url, title, onRetry }: DocumentProps) {
  const isDrawn = /\.pdf(?=[?#]|$)/i.test(url) && drawsPdfs();
  const [state, setState] = useState<"loading" | "failed" | "foreign" | { address: string }>(
    isDrawn ? "loading" : "foreign",
  );

  // Browsers draw no PDF inside a sandbox. Taken as bytes, whatever lies at the address is nothing but a PDF.
  useEffect(() => {
    if (!isDrawn) return;
    let isOver = false;
    let address = "";
    const load = async () => {
      const reply = await fetch(url);
      if (!reply.ok) throw new Error(reply.statusText);
      const bytes = await reply.arrayBuffer();
      if (!isPdf(bytes)) throw new TypeError("Not a PDF, whatever it is called");
      const file = new Blob([bytes], { type: "application/pdf" });
      if (isOver) return;
      address = URL.createObjectURL(file);
      setState({ address });
    };
    load().catch(async () => {
      const isThere = await canOpen(url);
      if (!isOver) setState(isThere ? "foreign" : "failed");
    });
    return () => {
      isOver = true;
      URL.revokeObjectURL(address);
    };
  }, [url, isDrawn]);

  if (state === "failed") return <FailedList message="文件无法打开" onRetry={onRetry} />;
  if (state === "foreign") {
    return <ListNotice title="暂时无法在这里显示该文件" button="用其他应用打开" onTap={() => openOutside(url)} />;
  }
  if (state === "loading") return <Spinner className="m-auto size-24 text-brand" />;
  return <iframe src={state.address} title={title} className="min-h-0 flex-1 border-0" />;
}
