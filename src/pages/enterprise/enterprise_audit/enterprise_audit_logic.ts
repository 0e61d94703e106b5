import { makeAutoObservable } from "mobx";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import { EnterpriseApi } from "@/net/apis/enterprise_api";
import { AuditType, FoundingType } from "@/routes/page_modes";
import { ReviewStatus } from "@/shared/codes";
import { quote } from "@/shared/sentence";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { failCauses, flowStep, follow, goOn } from "../flow";

/** How the review stands, of a new company or of somebody who wants to join one. */
export class EnterpriseAuditLogic implements Logic {
  page!: PageOf<"/enterprise/enterprise_audit">;

  readonly getReviewResult = new Task(
    async (ask) => {
      if (await ask(goOn(this.page))) VelmoraToast.show("正在审核中，请耐心等待");
    },
    { busy: "" },
  );

  private readonly pageRm = flowStep(() => ({}), EnterpriseApi.leaveReview);

  /** The approval is not kept on the phone: after a start without a connection it has yet to come. */
  readonly mend = new Task(
    async (ask) => {
      const profile = find(ProfileController);
      if (!profile.userInfo?.approve) await ask(profile.getUserInfo());
      if (!profile.userInfo?.approve?.failCause.length) return;
      const [cause, another] = failCauses();
      const isLicense = !another && cause?.step !== "1";
      void navigator.replace(isLicense ? "/enterprise/upload_license" : "/enterprise/enterprises_pay", {
        type: FoundingType.mends,
      });
    },
    { busy: "" },
  );

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  /** The answer moves the page on by itself. */
  onInit() {
    navigator.preload("/job_management/publish_post");
    if (this.page.args.state === ReviewStatus.waits) follow(this.page, () => goOn(this.page));
  }

  get isJoining(): boolean {
    return this.page.args.type !== AuditType.founds;
  }

  /** Everybody has left the company that they wanted to join. */
  get isDeserted(): boolean {
    const isRefused = this.page.args.state === ReviewStatus.refused;
    return this.isJoining && isRefused && find(ProfileController).userInfo?.boss.length === 0;
  }

  /** What somebody reads who waits to be let into a company: who decides, and what they can do. */
  get waitingToJoin() {
    const { decider, businessLicense } = find(ProfileController).userInfo ?? {};
    const administrator = `企业管理员${decider?.name ? quote(decider.name) : ""}`;
    if (!decider?.isLate)
      return {
        title: "等待企业管理员审核",
        text: `您的申请由${administrator}审核，结果将以短信通知您。如一周内未处理，您可以在此上传营业执照，由平台审核。`,
      };
    return businessLicense
      ? {
          title: "等待平台审核",
          text: `营业执照已提交，由平台审核，${administrator}也可以处理。结果将以短信通知您。`,
          button: "更换营业执照",
          isShown: true,
        }
      : {
          title: "您可以申请平台审核",
          text: `${administrator}一周内未处理您的申请。上传该企业的营业执照后，平台也可以审核，结果将以短信通知您。`,
          button: "上传营业执照",
        };
  }

  showLicense() {
    void navigator.replace("/enterprise/upload_license", { type: FoundingType.joins });
  }

  /** A founder's first post comes before the home page; who has joined can also go there without one. */
  async publish() {
    await this.pageRm.run();
    if (navigator.page?.name === "/jobhunter/home") void navigator.open("/job_management/publish_post", 2);
  }

  applyAgain() {
    void navigator.replace("/enterprise/certification");
  }
}
