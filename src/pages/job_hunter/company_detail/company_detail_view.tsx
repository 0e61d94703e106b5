/*
 * Fills the shared CompanyPage with this company's posts and a collect button. Both parts find the
 * logic through useLogic, so nothing but the company and what the opener already knew is passed
 * down.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { COMPANY_GROUND, CompanyPage } from "@/widgets/companies/company_page";
import { IconButton } from "@/widgets/icon_button";
import { SourceType, VelmoraImage } from "@/widgets/velmora_image";
import { CompanyDetailLogic } from "./company_detail_logic";
import { PostsPanel } from "./posts_panel";

export const CompanyDetailPage = observer(() => {
  const { company, page } = useLogic(CompanyDetailLogic);
  return (
    <CompanyPage company={company} known={page.args.known} actions={<CollectButton />}>
      <PostsPanel />
    </CompanyPage>
  );
});

const CollectButton = observer(() => {
  const { detailModel, onTapColl } = useLogic(CompanyDetailLogic);
  // No button before the company has loaded, as a tap would do nothing then.
  if (!detailModel) return null;
  // Follows the model, so the icon changes after the server has agreed, not at the tap.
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

export const CompanyDetailBinding = { ...binding(CompanyDetailPage, CompanyDetailLogic), ground: COMPANY_GROUND };
