/*
 * Loads the recruiter's own company and the list of what its page lacks, and offers editing and
 * sharing. Both loads start on opening and again after a visit to the editors. They are
 * independent: the company goes through Loaded, which the view shows, while the hints arrive on
 * their own and may fail quietly. Sharing uses the loaded company and therefore does nothing
 * before it is there.
 */
import { makeAutoObservable } from "mobx";
import { shareCard } from "@/actions/share_card";
import { DictionaryEnum, nameOf } from "@/common/dictionary_controller";
import { ProfileController } from "@/controller/profile_controller";
import { Latest } from "@/core/latest";
import type { Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { find, navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import type { JMCompanyImproveModel } from "@/model/company_profile_model";
import { granted } from "@/net/api_response";
import { CompanyApi } from "@/net/apis/company_api";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { askToEditCompany } from "./ask_to_edit_company";

/** The recruiter's own company, as job seekers see it, and what it still lacks. */
export class JMCompanyDetailController implements Logic {
  readonly company = new Loaded(() => granted(CompanyApi.getSelfCompanyInfo()));
  /** Only a hint: a failed load keeps the last one, and says nothing. */
  lacks: JMCompanyImproveModel | null = null;
  private readonly latest = new Latest();

  constructor() {
    // The type argument is needed because latest is private, and MobX's typings accept only public
    // names in the overrides otherwise.
    makeAutoObservable<this, "latest">(this, { latest: false }, { autoBind: true });
  }

  onInit() {
    void this.load();
    navigator.preload("/job_management/editCompanyDetailPage");
  }

  private async load() {
    // Not awaited, so that the request for the hints starts at once instead of waiting for the
    // company.
    void this.company.load();
    const lacks = await this.latest.of(() => CompanyApi.getCheckCompanyNeedImproveInfo()).catch(() => null);
    // A thrown error has become null and a refused answer has no success flag; both leave the
    // earlier hints standing.
    if (lacks?.isSuccess) this.lacks = lacks.responseData;
  }

  /** However the editors are left: what has been saved there is to be seen here. */
  readonly edit = new Task(async (ask) => {
    const { userInfo } = find(ProfileController);
    // The view hides its edit button from others, but the panel's buttons run this task without
    // such a check, so it has to be made here.
    if (!userInfo?.isAdministrator) return VelmoraToast.show("您不是管理员");
    if (!(await ask(askToEditCompany(userInfo.companyName ?? "")))) return;
    // Waits for the overview to be left, which is why the load on the next line can bring in what
    // was saved.
    await ask(RecruiterNavigator.toEditCompanyDetailPage());
    void this.load();
  });

  readonly share = new Task(async (ask) => {
    const { value } = this.company;
    if (!value) return;
    const { corporationId, name, abbreviation, logo, tradeInfo, financeStage, scale } = value;
    const path = `/subpackPage/index/corporation_detail/index?corporationId=${corporationId ?? ""}`;
    // The short name heads the card; a missing or empty one gives way to the full name, and that
    // to an empty title.
    const card = {
      title: abbreviation || name || "",
      accent: tradeInfo?.cname ?? "",
      facts: [nameOf(financeStage, DictionaryEnum.financing), nameOf(scale, DictionaryEnum.scaleOfCompany)],
      owner: name ?? "",
      logo,
    };
    await shareCard(ask, path, card, name ?? "");
  });
}
