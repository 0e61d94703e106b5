import { makeAutoObservable } from "mobx";
import { signOut } from "@/actions/sign_out";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import { VelmoraLog } from "@/core/velmora_logger";
import { granted } from "@/net/api_response";
import { EnterpriseApi } from "@/net/apis/enterprise_api";
import { faceVerifier } from "@/platform/face/face_verifier";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { flowIds, flowStep } from "../flow";

/** What the face check says when the user is the right one, and when it could not see them. */
const [VERIFIED, NO_CAMERA] = ["1000", "1001"];

/** Where no service looks at faces: who reviews those that found a company (1) or join one (2). Who was invited is in theirs already. */
const REVIEWS: Record<number, string> = {
  1: "您提交的资料将由平台人工审核",
  2: "您的加入申请将由企业管理员审核",
};
const NO_REVIEW = "请如实填写本人信息";

/** Proves who the recruiter is. Neither name nor number is kept on the phone. */
export class RealNameLogic implements Logic {
  page!: PageOf<"/enterprise/real_name">;
  realName = "";
  idCard = "";
  isAgree = false;
  /** The case in which the face has been found to be the right one. Nobody has to show it again if the rest fails. */
  private certifyId: string | null = null;

  readonly verify = new Task(async (ask) => {
    this.certifyId ??= await ask(this.lookAtFace());
    if (this.certifyId) await this.checkFace.run();
  });

  private readonly checkFace = flowStep(
    () => ({ certifyId: this.certifyId, flowId: flowIds().flowId ?? 0 }),
    async (details) => {
      const reply = await EnterpriseApi.checkFace(details);
      if (!reply.isSuccess && !reply.isLost) this.certifyId = null;
      return reply;
    },
  );

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  get canSubmit(): boolean {
    return this.realName !== "" && this.idCard !== "";
  }

  change(person: { realName?: string; idCard?: string }) {
    Object.assign(this, person);
    this.certifyId = null;
  }

  agree() {
    this.isAgree = !this.isAgree;
  }

  onBack(): boolean {
    if (this.page.args?.model)
      void signOut(); // an invited colleague's road begins here
    else navigator.goBackTo("/enterprise/certification");
    return false;
  }

  private get mode(): number {
    return this.page.args?.model ?? find(ProfileController).userInfo?.mode ?? 0;
  }

  /** Said in place of the face check's agreement. */
  get withoutCheck(): string | null {
    return faceVerifier.isThere ? null : `暂未开通人脸验证，${REVIEWS[this.mode] ?? NO_REVIEW}。`;
  }

  /** The id of the case if it is the right face; otherwise the user is told. */
  private async lookAtFace(): Promise<string | null> {
    const certifyId = await VelmoraLoading.during(this.openCase());
    if (!certifyId || !this.page.isOpen) return null;
    if (!faceVerifier.isThere) return certifyId;
    const result = await faceVerifier.verify(certifyId).catch(() => null);
    const code = result?.split(",")[0];
    VelmoraLog.d("人脸验证", code === VERIFIED);
    if (code === VERIFIED) return certifyId;
    if (code === undefined) VelmoraToast.show("人脸验证未完成，请重试");
    else VelmoraToast.show(code === NO_CAMERA ? "请允许获取摄像头使用权限" : "请输入正确的证件号");
    return null;
  }

  private async openCase(): Promise<string | null> {
    const metaInfo = await faceVerifier.metaInfo().catch(() => null);
    if (!metaInfo) {
      VelmoraToast.show("无法读取设备信息，请稍后再试");
      return null;
    }
    const flowId = flowIds().flowId ?? 0;
    const person = { name: this.realName, cardId: this.idCard, mode: this.mode, flowId, metaInfo };
    return granted(EnterpriseApi.openFaceCase(person));
  }
}
