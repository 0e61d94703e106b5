import { asset } from "@/assets";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_view";
import { Page } from "@/widgets/page";

/** Says that a page is still being built; inside the home shell it stands for a tab. */
export const NotYetPage = () => {
  const isTab = useLayer().name === "/jobhunter/home";
  const canGoBack = navigator.layers.length > 1;
  return (
    <Page appBar={isTab ? null : { isBack: canGoBack }}>
      <div className="flex h-full flex-col items-center justify-center gap-12 pb-100">
        <img src={asset("assets/images/no_data_2.svg")} alt="" className="w-160" />
        <p className="text-14 text-ink-faint">这个页面还在建设中</p>
      </div>
    </Page>
  );
};
