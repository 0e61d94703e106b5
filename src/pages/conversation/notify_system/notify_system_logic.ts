import { followNotices } from "@/controller/follow_notices";
import type { Layer, Logic } from "@/core/layer";
import { PagedList } from "@/core/paged_list";
import type { NofitySystemModelRecords } from "@/model/message/notify_system_model";
import { MessageApi } from "@/net/apis/message_api";
import { recordsPageOf } from "@/net/list_reply";

const noticesOf = (type: number | null) =>
  new PagedList<NofitySystemModelRecords>(
    (page) => recordsPageOf(MessageApi.getSystemMsgList(page, type)),
    ({ id }) => id,
  );

/** What the operator has to say: all of it, and each kind by itself. */
export class NotifySystemLogic implements Logic {
  page!: Layer;
  readonly tabs = [
    { title: "全部通知", notices: noticesOf(null) },
    { title: "道具通知", notices: noticesOf(0) },
    { title: "活动通知", notices: noticesOf(1) },
    { title: "系统通知", notices: noticesOf(2) },
  ];

  onInit() {
    this.page.whileOpen(followNotices(() => this.catchUp()));
  }

  /** A list that nobody has seen yet asks when it comes to sight. */
  private catchUp() {
    for (const { notices } of this.tabs) if (notices.state !== "idle") void notices.catchUp();
  }
}
