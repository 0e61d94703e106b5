import { navigator } from "@/core/navigator";

/** A few words in a text that open a web page. */
export const WebLink = ({ title, url, children }: { title: string; url: string; children: string }) => (
  <button
    type="button"
    className="inline text-left text-brand active:opacity-60"
    onClick={() => navigator.open("/about/detail", undefined, { title, url })}
  >
    {children}
  </button>
);
