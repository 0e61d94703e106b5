import { useEffect, useState } from "react";
import { Spinner } from "@/core/spinner";
import { canOpen } from "@/widgets/can_open";
import { DocumentView, isDocument } from "./document_view";
import { openOutside } from "./in_browser";
import { FailedList, ListNotice } from "./no_data_widget";

/** A page or document of the web inside the app. */
export function WebView({ url, title }: { url: string; title: string }) {
  const [tries, setTries] = useState(0);
  const scheme = /^https?:(?=\/\/)/i.exec(url)?.[0].toLowerCase();
  if (!scheme) return <ListNotice title="网页地址无效" />;
  const retry = () => setTries(tries + 1);
  if (isDocument(url)) return <DocumentView key={tries} url={url} title={title} onRetry={retry} />;
  if (scheme === "http:" && location.protocol === "https:") {
    // No browser shows an unprotected page inside a protected one.
    return <ListNotice title="该网页只能用浏览器打开" button="用浏览器打开" onTap={() => openOutside(url)} />;
  }
  return <ForeignPage key={tries} url={url} title={title} onRetry={retry} />;
}

/**
 * It gets an origin of its own, so it sees neither the app's storage nor its login, and what it stores is gone with it.
 */
function ForeignPage({ url, title, onRetry }: { url: string; title: string; onRetry: () => void }) {
  const [isThere, setThere] = useState<boolean | null>(null);
  const [isLoading, setIsLoading] = useState(true);
  useEffect(() => void canOpen(url).then(setThere), [url]);

  if (isThere === false) return <FailedList message="网页无法打开" onRetry={onRetry} />;
  return (
    <div className="relative min-h-0 flex-1">
      {(isLoading || !isThere) && (
        <div className="absolute inset-0 flex items-center justify-center">
          <Spinner />
        </div>
      )}
      <iframe
        src={url}
        title={title}
        sandbox="allow-scripts allow-forms allow-popups"
        referrerPolicy="no-referrer"
        className={`relative size-full border-0 ${isThere ? "" : "opacity-0"}`}
        onLoad={() => setIsLoading(false)}
      />
    </div>
  );
}
