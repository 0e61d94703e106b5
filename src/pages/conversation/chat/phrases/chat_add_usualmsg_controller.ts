/*
 * Holds the text of one phrase while it is written and saves it. A phrase in the page's arguments
 * means a change, none means a new one. After saving, it refreshes the list owned by
 * ChatController, which therefore has to exist before this controller is made.
 */
import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { find } from "@/core/navigator";
import { Task } from "@/core/task";
import { ChatUsualMsgModel } from "@/model/chat/chat_session_model";
import { granted } from "@/net/api_response";
import { ChatApi } from "@/net/apis/chat_api";
import { OnceAdded } from "@/net/idempotency";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { ChatController } from "../chat_controller";

/** A new phrase, or a change of one. */
export class ChatAddUsualMsgController implements Logic {
  page!: PageOf<"/job_hunter/chat/chat_add_usualmsg_view">;
  readonly maxLength = 20;
  text = "";
  private readonly phrases = find(ChatController).phrases;
  /**
   * Reads the ids from the server and not from `phrases`; an empty reply counts as no phrases.
   */
  private readonly adding = new OnceAdded(async () =>
    ((await granted(ChatApi.getChatUsualMsg())) ?? []).map(({ usualMsgId }) => ({ id: usualMsgId })),
  );

  constructor() {
    makeAutoObservable<this, "phrases" | "adding">(
      this,
      { page: false, phrases: false, adding: false },
      { autoBind: true },
    );
  }

  /**
   * The arguments are read here because the page is not yet set while the constructor runs.
   */
  onInit() {
    this.text = this.modifyMsgModel?.content ?? "";
  }

  private get modifyMsgModel(): ChatUsualMsgModel | null {
    const { msg } = this.page.args;
    return msg && ChatUsualMsgModel.fromJson(msg);
  }

  readonly finishEidtUsualMsg = new Task(
    async () => {
      const { text, modifyMsgModel } = this;
      // Text of blanks only stops here with a toast and without a request. Trimming serves this
      // test alone; what is saved is the text as typed.
      if (text.trim() === "") return VelmoraToast.show("请输入常用语");
      const change = (id: number | null) => ChatApi.saveChatUsualMsg(text, id ?? 0);
      const add = () => ChatApi.addChatUsualMsg(text);
      await granted(modifyMsgModel ? change(modifyMsgModel.usualMsgId) : this.adding.run(add, change));
      void this.phrases.refresh();
      VelmoraToast.show(modifyMsgModel ? "更新成功" : "添加成功");
      this.page.close();
    },
    { busy: "" },
  );
}
