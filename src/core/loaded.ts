import { makeAutoObservable, observableRef } from "mobx";
import { Latest, untilNewest } from "./latest";
import { taskFeedback } from "./task";

/** One thing that the server tells: a record, a few figures. A load that fails leaves what was there. */
export class Loaded<T> {
  value: T | null = null;
  /** Of the last load. */
  state: "idle" | "loading" | "ready" | "failed" = "idle";
  /** Why it failed, as far as somebody can say. */
  message = "";
  private failure: unknown = null;
  private readonly latest = new Latest();

  /**
   * `ask` fails with the reason: `new Loaded(() => granted(CompanyApi.getCompanyInfo(id)))`. What `mayEnd`, because somebody
   * else can hide or delete it, is no longer there once the server refuses it.
   */
  constructor(
    private readonly ask: () => Promise<T>,
    private readonly options: { mayEnd?: boolean } = {},
  ) {
    makeAutoObservable<this, "ask" | "options" | "latest" | "failure">(
      this,
      { value: observableRef, ask: false, options: false, latest: false, failure: false },
      { autoBind: true },
    );
  }

  /** Asks anew; only the newest answer counts, and whoever waits for an earlier one gets that. */
  readonly load = untilNewest(async () => {
    this.state = "loading";
    this.message = "";
    try {
      const answer = await this.latest.of(async () => ({ value: await this.ask() }));
      if (answer) Object.assign(this, { ...answer, state: "ready" });
    } catch (error) {
      this.state = "failed";
      this.failure = error;
      if (this.options.mayEnd && taskFeedback.isRefusal(error)) this.value = null;
      if (this.value === null) this.message = taskFeedback.reason(error);
      else taskFeedback.failed(error); // what is there hides the message
    }
  });

  /** After a change of what is asked for: forgets what was there. */
  restart(): Promise<void> {
    this.value = null;
    return this.load();
  }

  /** Asks unless there is something already. Nothing is what the server refuses; when its answer got lost, this fails. */
  async known(): Promise<T | null> {
    if (this.value === null) await this.load();
    if (this.value === null && this.state === "failed" && !taskFeedback.isRefusal(this.failure)) throw this.failure;
    return this.value;
  }

  /** Takes over what is known without asking; a load that is under way no longer counts. */
  set(value: T) {
    this.latest.drop();
    this.value = value;
    this.state = "ready";
  }
}
