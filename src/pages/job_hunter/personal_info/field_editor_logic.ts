import { makeAutoObservable } from "mobx";
import { saveDetail } from "@/actions/save_detail";
import { ProfileController } from "@/controller/profile_controller";
import type { Layer, Logic } from "@/core/layer";
import type { Loaded } from "@/core/loaded";
import { find } from "@/core/navigator";
import { Task } from "@/core/task";
import type { ApiResponse } from "@/net/api_response";
import type { Body } from "@/net/http_utils";
import { loadedQuota, type Quota } from "@/widgets/quota";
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
  /** Where changes are counted. */
  quota?: () => Promise<ApiResponse<Body | null>>;
  /** Without a change left there is nothing to confirm; otherwise the server has the say. */
  isBoundByQuota?: boolean;
}

export interface FieldEditor extends Logic {
  page: Layer;
  readonly field: Field;
  text: string;
  /** What the month still allows, unless it is nobody's concern. */
  readonly quota: Loaded<Quota> | null;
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
    quota: Loaded<Quota> | null = null;

    readonly onTapDone = new Task(
      async () => {
        const { text, first } = this;
        if (!this.canConfirm) return;
        if (text.trim() === "") return VelmoraToast.show(`输入的${field.title}不能为空`);
        if (!field.isValid(text)) return VelmoraToast.show(field.refusal);
        const isSaved = await saveDetail(
          () => field.save(first, text),
          () => field.takeOver(find(ProfileController), text),
        );
        if (isSaved) this.page.close();
      },
      { busy: "" },
    );

    constructor() {
      makeAutoObservable(this, { page: false, field: false }, { autoBind: true });
    }

    onInit() {
      this.text = this.page.args[field.argument] ?? "";
      this.first = this.text === "";
      const { quota } = field;
      if (this.first || !quota) return;
      this.quota = loadedQuota(quota);
      void this.quota.load();
    }

    get canConfirm(): boolean {
      return this.text !== "" && (!field.isBoundByQuota || !this.quota || !!this.quota.value?.leave);
    }
  };
