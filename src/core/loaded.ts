import { makeAutoObservable, observableRef } from "mobx";
import { Latest, untilNewest } from "./latest";
import { taskFeedback } from "./task";

/** Data from the server with its loading state (a query): a record, a few figures. After a failed load the old value stays. */
export class Loaded<T> {
  value: T | null = null;
  state: "idle" | "loading" | "ready" | "failed" = "idle";
  /** The error message for the user. */
  message = "";
  /** Another try would fail like the last one. */
  isFinal = false;
  #failure: unknown = null;
  readonly #latest = new Latest();

  /**
   * `new Loaded(() => granted(CompanyApi.getCompanyInfo(id)))`. With `mayEnd` the old value goes when the server refuses: others
   * can hide or delete it.
   */
  constructor(
    private readonly ask: () => Promise<T>,
    private readonly options: { mayEnd?: boolean } = {},
  ) {
    makeAutoObservable<this, "ask" | "options">(
      this,
      { value: observableRef, ask: false, options: false },
      { autoBind: true },
    );
  }

  /** Loads, or reloads. */
  readonly load = untilNewest(async () => {
    this.state = "loading";
    this.message = "";
    try {
      const answer = await this.#latest.of(async () => ({ value: await this.ask() }));
      if (answer) Object.assign(this, { ...answer, state: "ready" });
    } catch (error) {
      this.state = "failed";
      this.#failure = error;
      this.isFinal = taskFeedback.isFinal(error);
      if (this.options.mayEnd && taskFeedback.isRefusal(error)) this.value = null;
      if (this.value === null) this.message = taskFeedback.reason(error);
      else taskFeedback.failed(error); // the view shows the old value, not the message
    }
  });

  /** Reloads without the old value: something else is asked for now. */
  restart(): Promise<void> {
    this.value = null;
    return this.load();
  }

  /** The value, loaded only if there is none (cached). Null when the server refuses; throws when the answer got lost. */
  async known(): Promise<T | null> {
    if (this.value === null) await this.load();
    if (this.value === null && this.state === "failed" && !taskFeedback.isRefusal(this.#failure)) throw this.#failure;
    return this.value;
  }

  /** Sets the value without a request; a running load is ignored. */
  set(value: T) {
    this.#latest.drop();
    this.value = value;
    this.state = "ready";
  }
}
