import { binding, useLayer } from "@/core/navigator_hooks";
import { Page } from "@/widgets/page";
import { WebView } from "@/widgets/web_view";

/** Shows a web page under a title: the address is in the parameter "url", the title in "title". */
export const AboutDetailPage = () => {
  const { title = "", url = "" } = useLayer().parameters;
  return (
    <Page title={title} scrolls={false} className="px-24">
      <WebView url={url} title={title} />
    </Page>
  );
};

export const AboutDetailBinding = binding(AboutDetailPage);
