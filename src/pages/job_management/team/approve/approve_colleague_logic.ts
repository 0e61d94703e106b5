/*
 * Keeps the two lists of requests to join, waiting and settled, together with the counts shown in
 * their tab titles. Opening the page starts to follow notices, and each notice refreshes both
 * lists; so does each answered decision. Loading either list also loads the counts, which the
 * titles are then derived from.
 */
import { makeAutoObservable } from "mobx";
import { followNotices } from "@/controller/follow_notices";
import type { Layer, Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { PagedList } from "@/core/paged_list";
import { Task } from "@/core/task";
import type { ApproveModel } from "@/model/colleague_model";
import { granted } from "@/net/api_response";
import { ColleagueApi, ColleagueApproveApi } from "@/net/apis/colleague_api";
import { wholeList } from "@/net/list_reply";
import { VelmoraToast } from "@/widgets/velmora_toast";

export enum Decision {
  accept = 1,
  reject = 2,
}

/** Who asks to join the company, and what has become of earlier requests. */
export class CompanyApproveColleagueLogic implements Logic {
  page!: Layer;
  private readonly counts = new Loaded(() => granted(ColleagueApi.approveCount()));
  readonly pending = this.requests(1);
  readonly done = this.requests(2);

  /** One at a time: nobody is accepted and rejected. */
  readonly decide = new Task(
    async (ask, { joinId }: ApproveModel, decision: Decision) => {
      // Without its id a request cannot be decided, so nothing is sent.
      if (joinId === null) return;
      const { isSuccess, msg } = await ask(ColleagueApproveApi.doApprove(joinId, decision));
      if (isSuccess) VelmoraToast.show("处理完成!");
      else VelmoraToast.failed(msg);
      // Runs after a refusal too, since the request may have been settled elsewhere in the
      // meantime.
      this.renew();
    },
    { busy: "" },
  );

  constructor() {
    // Binding matters here: onInit hands over renew as a bare function.
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  onInit() {
    this.page.whileOpen(followNotices(this.renew)); // a new request brings one
  }

  private renew() {
    for (const list of [this.pending, this.done]) void list.refreshSilently();
  }

  /** The counts come with each list, so that they agree. */
  private requests(status: number) {
    const load = () => {
      void this.counts.load();
      return wholeList(ColleagueApproveApi.getApproveList(status));
    };
    return new PagedList<ApproveModel>(load, ({ joinId }) => joinId);
  }

  get titles(): string[] {
    const { value, state } = this.counts;
    // Counts of 3 and null give "(3)" and "(0)". The brackets are left out when loading has failed
    // and no earlier value is there, so that a failure does not read as zero.
    const of = (count?: number | null) => (value || state !== "failed" ? `(${count ?? 0})` : "");
    return [`待审批${of(value?.pendCount)}`, `已审批${of(value?.alreadyCount)}`];
  }
}
