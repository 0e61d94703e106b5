import { observer } from "mobx-react-lite";
import { asset } from "@/assets";
import { useLogic } from "@/core/navigator_view";
import { Spinner } from "@/core/spinner";
import { CompanyName, CompanyProfile } from "@/widgets/companies/company_profile";
import { IconButton } from "@/widgets/icon_button";
import { FailedList } from "@/widgets/no_data_widget";
import { Page } from "@/widgets/page";
import { SourceType, VelmoraImage } from "@/widgets/velmora_image";
import { CompanyDetailLogic } from "./company_detail_logic";
import { PostsPanel } from "./posts_panel";

const BACKGROUND = `url("${asset("assets/images/company_info_bg.png")}") center / cover black`;
const WHITE = { bgColor: "transparent", titleColor: "white", backColor: "white" };

export const CompanyDetailPage = observer(() => {
  const { detailModel } = useLogic(CompanyDetailLogic);
  return (
    <Page title="公司简介" background={BACKGROUND} appBar={{ ...WHITE, actions: <CollectButton /> }} scrolls={false}>
      {detailModel ? <CompanyProfile company={detailModel} /> : <Missing />}
      <PostsPanel />
    </Page>
  );
});

const CollectButton = observer(() => {
  const { detailModel, onTapColl } = useLogic(CompanyDetailLogic);
  if (!detailModel) return null;
  const isCollected = !!detailModel.collectStatus;
  return (
    <IconButton label="收藏" isOn={isCollected} className="-mr-12" onTap={onTapColl.run}>
      <VelmoraImage
        source={`assets/images/${isCollected ? "collectioned" : "collection"}.png`}
        sourceType={SourceType.IMAGE}
        width={22}
        height={22}
      />
    </IconButton>
  );
});

/** The company is on its way, or could not be loaded. */
const Missing = observer(() => {
  const { company, page } = useLogic(CompanyDetailLogic);
  const { state, message, load } = company;
  if (state !== "failed") {
    return (
      <>
        {page.args.known && <CompanyName company={page.args.known} />}
        <div className="flex h-200 animate-late items-center justify-center" role="status" aria-label="加载中">
          <Spinner className="size-24 text-white" />
        </div>
      </>
    );
  }
  return <FailedList message={message} onRetry={load} isWhite />;
});
