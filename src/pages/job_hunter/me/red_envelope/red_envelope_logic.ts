import { makeAutoObservable } from "mobx";
import { isInRange, tellOutOfRange, whereIsPhone } from "@/actions/sign_in_range";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { PagedList } from "@/core/paged_list";
import { Task } from "@/core/task";
import type { AMapLocationModel } from "@/model/amap_location_model";
import type { JobRedEnvelopeModelPostInfoListRecords as Envelope } from "@/model/interview/recruiter_interview_manage_model";
import { granted } from "@/net/api_response";
import { RedEnvelopeApi } from "@/net/apis/interview_api";
import { once } from "@/net/idempotency";
import { pageOf, recordsIn } from "@/net/list_reply";
import { device } from "@/platform/device/device";
import { followInterviews } from "@/widgets/interviews/follow_interviews";
import { VelmoraLoading } from "@/widgets/velmora_loading";

/** Each with its number in requests. */
export const TABS = ["全部", "待签到", "待确认", "已完成"];

/** What companies pay the job seeker for coming to interviews. */
export class RedEnvelopeLogic implements Logic {
  page!: PageOf<"/job_hunter/me/red_envelope/home">;
  /** Yuan that have arrived; null until the server has said so. */
  amount: number | null = null;
  /** Those that are on their way. */
  coming = 0;
  readonly lists = TABS.map((_, tab) => new PagedList<Envelope>((page) => this.load(tab, page), keyOf));
  /** Where the phone is; null while nobody knows. */
  place: AMapLocationModel | null = null;
  isLocating = false;
  private readonly confirm = once(RedEnvelopeApi.signInConfirm);

  constructor() {
    makeAutoObservable(this, { page: false, lists: false }, { autoBind: true });
  }

  onInit() {
    void this.locate();
    this.page.whileOpen(...followInterviews(this.renew), device.onInSight(this.lookAgain));
  }

  /** Who has been on the way may be there now. */
  private lookAgain() {
    this.renew();
    void this.locate();
  }

  private renew() {
    for (const list of this.lists) void list.refreshSilently();
  }

  /** What is on its way goes to the user's WeChat, once it is bound. */
  get needsWechat(): boolean {
    return this.coming > 0 && find(ProfileController).needsWechat;
  }

  private get userId(): number {
    return find(ProfileController).userInfo?.userId ?? 0;
  }

  private load(tab: number, page: number) {
    return pageOf(RedEnvelopeApi.getJobRedEnvelopeModel(this.userId, tab, page), (reply) => {
      this.amount = reply.totalWithdrawalAmount ?? 0;
      this.coming = reply.comingAmount ?? 0;
      return recordsIn(reply.postInfoList);
    });
  }

  /** Without a place the lists are there all the same. */
  async locate() {
    this.isLocating = true;
    this.place = await whereIsPhone();
    this.isLocating = false;
  }

  isInRange(envelope: Envelope): boolean {
    return isInRange(this.place, envelope);
  }

  /** Who has come since the phone has looked can then sign in. */
  readonly tryAgain = new Task(async (ask, envelope: Envelope) => {
    await ask(this.locate());
    if (!this.isInRange(envelope)) await tellOutOfRange(envelope.interviewRecordId ?? 0, this.place, true);
  });

  readonly signIn = new Task(async (ask, { interviewRecordId }: Envelope) => {
    const dialog = await ask(navigator.loadModule(import("./sign_in_ok_dialog"))); // its answer is at hand, whatever the line does
    if (!dialog) return;
    const done = granted(this.confirm(this.userId, interviewRecordId ?? 0));
    const { packetMoney } = await ask(VelmoraLoading.during(done.finally(this.renew)));
    dialog.showSignInOk(packetMoney ?? 0);
  });
}

const keyOf = ({ interviewRecordId }: Envelope) => interviewRecordId;
