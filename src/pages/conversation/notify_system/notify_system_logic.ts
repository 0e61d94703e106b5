import { followNotices } from "@/controller/follow_notices";
import type { Layer, Logic } from "@/core/layer";
import { navigator } from "@/core/navigator";
import { PagedList } from "@/core/paged_list";
import type { NofitySystemModelRecords } from "@/model/message/notify_system_model";
import { MessageApi } from "@/net/apis/message_api";
import { recordsPageOf } from "@/net/list_reply";
import { device } from "@/platform/device/device";
import { phoneNotices } from "@/platform/notices/phone_notices";

/** What comes to sight in this time is told in one go. */
const TOGETHER = 300;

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

  /** What has come to sight, and is yet to be told. */
  private seen: number[] = [];

  onInit() {
    void phoneNotices.remove((about) => about.startsWith("notice-"));
    this.page.whileOpen(
      followNotices(() => this.catchUp()),
      device.onWatched(this.tell),
    );
  }

  onUncovered() {
    this.tell();
  }

  onClose() {
    this.tell();
  }

  /** A notice counts as read from then on. */
  see = ({ id }: NofitySystemModelRecords) => {
    if (id === null) return;
    if (this.seen.length === 0) setTimeout(this.tell, TOGETHER);
    this.seen.push(id);
  };

  /** Nobody sees a page that is covered, nor an app in the background or at a computer that was left. */
  private readonly tell = () => {
    if (this.seen.length === 0 || (this.page.isOpen && navigator.page !== this.page) || !device.isWatched()) return;
    void MessageApi.readSystemMsg(this.seen); // where that gets lost, they are new once more
    this.seen = [];
  };

  /** A list that nobody has seen yet asks when it comes to sight. */
  private catchUp() {
    for (const { notices } of this.tabs) if (notices.state !== "idle") void notices.loadNewer();
  }
}
