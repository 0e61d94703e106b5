/*
 * Shows the recruiter's own company in the page layout shared through CompanyPage, with actions on
 * top and the improvement panel inside. The company comes from the controller's load, while a name
 * and a logo are taken from the user's profile beforehand. Editing and sharing are tasks of the
 * controller, and this view only starts them.
 */
import { Share2, SquarePen } from "lucide-react";
import { observer } from "mobx-react-lite";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { COMPANY_GROUND, CompanyPage } from "@/widgets/companies/company_page";
import { IconButton } from "@/widgets/icon_button";
import { ImprovePanel } from "./improve_panel";
import { JMCompanyDetailController } from "./jm_company_detail_controller";

export const JMCompanyDetailView = observer(() => {
  // Without a profile the empty object stands in, and the default turns a missing short name into
  // null, so known has no undefined fields.
  const { abbreviation = null, corporation } = find(ProfileController).userInfo ?? {};
  // The profile supplies just the name and the logo here; the other fields stay null.
  const known = {
    name: abbreviation,
    logo: corporation?.logo ?? null,
    financeStage: null,
    scale: null,
    tradeInfo: null,
  };
  return (
    <CompanyPage company={useLogic(JMCompanyDetailController).company} known={known} actions={<Actions />}>
      <ImprovePanel />
    </CompanyPage>
  );
});

/**
 * Sharing is offered to everybody, editing only while the profile says administrator; with no
 * profile loaded, the share button stands alone.
 */
const Actions = observer(() => {
  const { edit, share } = useLogic(JMCompanyDetailController);
  return (
    <div className="-mr-12 flex text-white">
      {find(ProfileController).userInfo?.isAdministrator && (
        <IconButton label="编辑公司信息" onTap={edit.run}>
          <SquarePen className="size-21" strokeWidth={1.6} />
        </IconButton>
      )}
      <IconButton label="分享公司" onTap={share.run}>
        <Share2 className="size-21" strokeWidth={1.6} />
      </IconButton>
    </div>
  );
});

export const JMCompanyDetailBinding = {
  ...binding(JMCompanyDetailView, JMCompanyDetailController),
  ground: COMPANY_GROUND,
};
