import { useState } from "react";
import { DocumentView, isDocument } from "./document_view";
import { Spinner } from "./velmora_loading";

/**
 * A foreign page inside the app. It gets an origin of its own, so it sees neither the app's storage nor its login, and
 * what it stores is gone with it.
 */
export function WebView({ url, title }: { url: string; title: string }) {
  const [isLoading, setIsLoading] = useState(true);
  if (!/^https?:\/\//i.test(url)) {
    return <p className="py-100 text-center text-14 text-ink-faint">网页地址无效</p>;
  }
  if (isDocument(url)) return <DocumentView url={url} title={title} />;
  return (
    <div className="relative min-h-0 flex-1">
      {isLoading && (
        <div className="absolute inset-0 flex items-center justify-center">
          <Spinner />
        </div>
      )}
      <iframe
        src={url}
        title={title}
        sandbox="allow-scripts allow-forms allow-popups"
        referrerPolicy="no-referrer"
        className="relative size-full border-0"
        onLoad={() => setIsLoading(false)}
      />
    </div>
  );
}
