import { makeAutoObservable } from "mobx";
import { StorageManager } from "@/common/storage";
import { ProfileController } from "@/controller/profile_controller";
import type { Layer, Logic } from "@/core/layer";
import { find } from "@/core/navigator";
import { Task, taskFeedback } from "@/core/task";
import type { ApiResponse } from "@/net/api_response";
import { awaitCode, awaitedCode } from "@/widgets/phone_code/phone_code_form";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** Something that needs a code sent to the account's own phone. */
export interface Confirmation {
  title: string;
  /** As much of the number as the page tells. */
  phoneText: (phone: string) => string;
  send: (phone: string) => Promise<ApiResponse<unknown>>;
  confirm: (phone: string, code: string, page: Layer) => Promise<void>;
}

export interface OwnCode extends Logic {
  readonly title: string;
  readonly phoneText: string;
  code: string;
  /** When the code on its way was sent. */
  readonly sentAt: number | undefined;
  send(): Promise<boolean>;
  readonly confirm: Task;
}

/** The page slides in first. */
const SOON = 100;

export const ownCode = (kind: Confirmation) =>
  class implements OwnCode {
    page!: Layer;
    readonly title = kind.title;
    private readonly phone = find(ProfileController).userInfo?.phone ?? "";
    readonly phoneText = kind.phoneText(this.phone);
    code = "";
    sentAt: number | undefined = undefined;

    readonly confirm = new Task(async () => {
      if (this.code === "") return VelmoraToast.show("请输入验证码");
      if (this.code.length !== 6) return VelmoraToast.show("请输入6位验证码");
      await kind.confirm(this.phone, this.code, this.page);
      if (!this.page.isOpen) StorageManager.clearSentCode(); // it has been used
    });

    constructor() {
      makeAutoObservable<this, "phone">(this, { page: false, phone: false }, { autoBind: true });
    }

    /** Whoever comes back while a code is on its way needs no other. */
    onInit() {
      const sent = awaitedCode();
      if (sent?.page === this.page.name && sent.phone === this.phone) {
        this.sentAt = sent.sentAt;
        return;
      }
      const timer = setTimeout(() => this.send().catch(taskFeedback.failed), SOON);
      this.page.whileOpen(() => clearTimeout(timer));
    }

    /** True when a code is on its way. */
    async send(): Promise<boolean> {
      if (this.phone === "") {
        VelmoraToast.show("请先绑定手机号");
        return false;
      }
      const { isSuccess, msg } = await VelmoraLoading.during(kind.send(this.phone), "", { dismissOnTap: true });
      if (isSuccess) this.sentAt = awaitCode(this.page.name, this.phone).sentAt;
      else VelmoraToast.failed(msg);
      return isSuccess;
    }
  };
