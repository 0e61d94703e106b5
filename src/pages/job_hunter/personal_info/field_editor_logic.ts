import { makeAutoObservable } from "mobx";
import { ProfileController } from "@/controller/profile_controller";
import type { Layer, Logic } from "@/core/layer";
import { find } from "@/core/navigator";
import { Task } from "@/core/task";
import type { ApiResponse } from "@/net/api_response";
import type { Body } from "@/net/http_utils";
import { saveDetail } from "@/utils/save_detail";
import type { TextInputProps } from "@/widgets/velmora_text_field";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** A text of the user's record that has an editor of its own. */
interface Field {
  title: string;
  /** The opener passes the present text under this name. */
  argument: string;
  keyboard?: Partial<TextInputProps>;
  note?: string;
  isValid: (text: string) => boolean;
  /** Says that a text is not valid. */
  refusal: string;
  save: (first: boolean, text: string) => Promise<ApiResponse>;
  takeOver: (profile: ProfileController, text: string) => void;
  /** How many changes a month allows and how many are left, where they are counted. */
  quota?: () => Promise<ApiResponse<Body>>;
  /** Without a change left there is nothing to confirm; otherwise the server has the say. */
  isBoundByQuota?: boolean;
}

export interface FieldEditor extends Logic {
  page: Layer;
  readonly field: Field;
  text: string;
  readonly hasQuota: boolean;
  readonly base: number;
  readonly leave: number;
  readonly canConfirm: boolean;
  readonly onTapDone: Task;
}

/** The logic of a field's editor. */
export const fieldEditor = (field: Field) =>
  class implements FieldEditor {
    page!: Layer;
    readonly field = field;
    text = "";
    /** There was nothing before, and the first text is free. */
    first = false;
    base = 0;
    leave = 0;

    readonly onTapDone = new Task(
      async () => {
        const { text, first } = this;
        if (!this.canConfirm) return;
        if (text.trim() === "") return VelmoraToast.show(`输入的${field.title}不能为空`);
        if (!field.isValid(text)) return VelmoraToast.show(field.refusal);
        const isSaved = await saveDetail(field.save(first, text), () => field.takeOver(find(ProfileController), text));
        if (isSaved) this.page.close();
      },
      { busy: "" },
    );

    constructor() {
      makeAutoObservable(this, { page: false, field: false }, { autoBind: true });
    }

    async onInit() {
      this.text = this.page.argument(field.argument) ?? "";
      this.first = this.text === "";
      if (this.first) this.leave = 1;
      else if (field.quota) await this.getLeaveTimes(field.quota);
    }

    get hasQuota(): boolean {
      return !!field.quota && !this.first;
    }

    get canConfirm(): boolean {
      return this.text !== "" && (this.leave !== 0 || !field.isBoundByQuota);
    }

    private async getLeaveTimes(quota: () => Promise<ApiResponse<Body>>) {
      const { responseData, isSuccess, msg } = await quota();
      if (!isSuccess) return VelmoraToast.show(msg);
      this.base = Number(responseData?.base ?? 0);
      this.leave = Number(responseData?.leave ?? 0);
    }
  };
