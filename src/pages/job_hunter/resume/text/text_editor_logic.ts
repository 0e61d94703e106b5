import { makeAutoObservable, observableRef } from "mobx";
import { keepWritten } from "@/controller/keep_written";
import { Latest } from "@/core/latest";
import type { Layer, Logic } from "@/core/layer";
import { Task, taskFeedback } from "@/core/task";
import type { DefaultModel } from "@/model/default_model";
import { SearchResultModel } from "@/model/search_result_model";
import type { EditShortTextPageType, EditViewPageType } from "@/routes/page_modes";
import { withoutMargin } from "@/shared/as_seen";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { type TextField, textFields } from "./text_fields";

/** Typed in a minute, and gone with one wrong tap. */
const MUCH = 10;

const lengthOf = (text: string) => [...text].length;

/** Edits one text of the resume, long or short, and closes with it or with the suggestion that was tapped. */
export class TextEditorLogic implements Logic {
  page!: Layer<
    {
      type: EditViewPageType | EditShortTextPageType;
      content: string | null;
      onWritten?: (text: string | null) => void;
    },
    string | DefaultModel
  >;
  text = "";
  /** What may be meant by the text; null until something has been looked for. */
  hits: readonly SearchResultModel<DefaultModel>[] | null = null;
  /** These were found for an earlier text. */
  isWaiting = false;
  /** Why there are none yet. */
  failure: string | null = null;
  private readonly latest = new Latest();

  readonly confirm = new Task(async () => {
    const { save } = this.field;
    const text = withoutMargin(this.text);
    const mistake = this.mistakeIn(text);
    if (mistake) return VelmoraToast.show(mistake);
    if (!save) return this.page.close(text);
    await VelmoraLoading.during(save(text));
    VelmoraToast.show("保存成功");
    this.page.close();
  });

  constructor() {
    makeAutoObservable<this, "latest">(this, { page: false, hits: observableRef, latest: false }, { autoBind: true });
  }

  onInit() {
    this.text = this.stored;
    if (!this.field.save) return; // its opener keeps it
    keepWritten(this.page, {
      id: this.page.args.type,
      before: this.stored,
      written: () => this.text,
      goOn: (text) => {
        this.text = text;
      },
    });
  }

  get field(): TextField {
    return textFields[this.page.args.type];
  }

  private get stored(): string {
    return this.page.args.content ?? "";
  }

  private mistakeIn(text: string): string | null {
    const { isLong, minLength = 0 } = this.field;
    if (!isLong) return text === "" ? "还没有输入内容" : null;
    return lengthOf(text) < minLength ? `至少输入${minLength}个字` : null;
  }

  async setText(text: string) {
    this.text = text;
    const written = withoutMargin(text);
    this.page.args.onWritten?.(this.mistakeIn(written) ? null : written);
    const { suggest, isChosen } = this.field;
    if (!suggest) return;
    // What was found last stays in sight when a name is emptied that need not be chosen.
    this.isWaiting = text !== "" || !!isChosen;
    if (!this.isWaiting) return this.latest.drop();
    try {
      const found = await this.latest.of(() => suggest(text.trim()));
      if (!found) return;
      this.hits = found.map((item) => SearchResultModel.from(item, text.trim(), item.name ?? ""));
      this.isWaiting = false;
    } catch (error) {
      this.isWaiting = false;
      if (!isChosen) return;
      if (this.hits) taskFeedback.failed(error);
      else this.failure = taskFeedback.reason(error);
    }
  }

  onBack(): boolean {
    const isMuch = this.field.isLong && this.text !== this.stored && lengthOf(this.text) >= MUCH;
    return !isMuch || this.confirm.pending || VelmoraDialog.askToLeave(this.page);
  }
}
