import { makeAutoObservable } from "mobx";
import { choosePicture } from "@/actions/choose_picture";
import { UploadUtils } from "@/actions/upload_utils";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { CompanyApi } from "@/net/apis/company_api";
import { savePicture } from "@/platform/media/save_picture";
import { AppNavigator } from "@/routes/app_navigator";
import { CompanyChange } from "@/shared/codes";
import { tellSaved } from "@/widgets/in_browser";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { fetchTemplate } from "./template";

/** What is asked for, by the page that asks for it; `awaited` names what the reviewers have not decided on yet. */
const CHANGES = {
  "/job_management/editCompanyLogoPage": {
    type: CompanyChange.logo,
    missing: "请选择企业Logo",
    awaited: "logoApproved",
  },
  "/job_management/editCompanyIndustryPage": {
    type: CompanyChange.industry,
    missing: "请选择变更后的行业",
    awaited: "tradeApprovedStr",
  },
  "/job_management/editCompanyShortNamePage": {
    type: CompanyChange.shortName,
    missing: "请输入企业简称",
    awaited: "abbreviationApproved",
  },
} as const;

export const LONGEST_NAME = 10;

/** The logo's address, the industry's code or the short name; and how an industry is called. */
interface Wish {
  value: string;
  name: string;
}

/** Logo, industry and short name change once the reviewers agree; the last two take a signed declaration. */
export class CompanyChangeLogic implements Logic {
  page!: PageOf<keyof typeof CHANGES>;
  /** Address of the signed declaration. */
  annexUrl = "";
  private chosen: Wish | null = null;
  /** Tells what has become of the last request. */
  readonly details = new Loaded(() => granted(CompanyApi.getCompanyEditDetails()));

  readonly save = new Task(async (ask) => {
    const { type, missing } = this.change;
    const { value } = this.wish;
    if (!value) return VelmoraToast.show(missing);
    if (type !== CompanyChange.logo && !this.annexUrl) return VelmoraToast.show("请上传变更声明");
    const annex = this.annexUrl || undefined;
    await ask(VelmoraLoading.during(granted(CompanyApi.postCompanyApprove(value, type, { annex }))));
    if (type === CompanyChange.shortName)
      await VelmoraDialog.showAlert({
        content: "您的申请已提交，请您耐心等待审核",
        okText: "好的",
        isShowCancel: false,
      });
    this.page.close();
  });

  readonly downloadTemplateFile = new Task(async (ask) => {
    const template = await ask(VelmoraLoading.during(fetchTemplate()).catch(() => null));
    if (!template) VelmoraToast.show("下载失败");
    else tellSaved(await ask(savePicture(template)), "下载成功，请在相册中查看");
  });

  readonly onTapChooseBusiness = new Task(async (ask) => {
    const [industry] = (await ask(AppNavigator.toChooseBusiness(Number(this.wish.value) || null))) ?? [];
    if (industry) this.choose(String(industry.code ?? ""), industry.name ?? "");
  });

  readonly uploadCompanyLogo = new Task(async (ask, file: File) => {
    const upload = VelmoraLoading.sending((transfer) => UploadUtils.uploadCompanyLogo(file, transfer));
    const address = await ask(upload);
    if (address) this.choose(address);
  });

  readonly uploadChangeImage = new Task(async (ask) => {
    const address = await ask(choosePicture(UploadUtils.uploadTemplate));
    if (!address) return;
    this.annexUrl = address;
    VelmoraToast.show("上传变更声明成功");
  });

  constructor() {
    makeAutoObservable(this, { page: false, details: false }, { autoBind: true });
  }

  onInit() {
    void CompanyApi.readRefusal(this.change.type);
  }

  get change() {
    return CHANGES[this.page.name as keyof typeof CHANGES];
  }

  /** As it is chosen here; else what the page was opened with, or the name that was refused and can be mended. */
  get wish(): Wish {
    if (this.chosen) return this.chosen;
    const { logo, industry, shortName, industryName }: Record<string, string | undefined> = { ...this.page.args };
    const value = logo || industry || [...(shortName ?? "")].slice(0, LONGEST_NAME).join("");
    if (value || this.change.type === CompanyChange.logo) return { value, name: industryName ?? "" };
    return { value: this.refused?.newObject ?? "", name: this.refused?.name ?? "" };
  }

  get refused() {
    return this.details.value?.refusals?.find(({ type }) => type === this.change.type);
  }

  /** Empty when nothing is being reviewed. */
  get awaited(): string {
    return this.details.value?.[this.change.awaited] ?? "";
  }

  choose(value: string, name = "") {
    this.chosen = { value, name };
  }

  onBack(): boolean {
    const isUntouched = !this.chosen && !this.annexUrl;
    return isUntouched || this.save.pending || VelmoraDialog.askToLeave(this.page);
  }
}
