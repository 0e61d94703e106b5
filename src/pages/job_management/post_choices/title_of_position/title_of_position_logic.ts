import { makeAutoObservable, observableRef } from "mobx";
import { Latest } from "@/core/latest";
import type { Logic, PageOf } from "@/core/layer";
import { taskFeedback } from "@/core/task";
import type { JobDatum } from "@/model/post_dicts_model";
import { SearchResultModel } from "@/model/search_result_model";
import { granted } from "@/net/api_response";
import { DictionaryApi } from "@/net/apis/dictionary_api";

/** Finds the category of a post by its name, and closes with the one that is tapped. */
export class TitleOfPositionLogic implements Logic {
  page!: PageOf<"/job_management/title_of_position">;
  jobTitle = "";
  /** Null until something has been looked for. */
  postDicts: readonly JobDatum[] | null = null;
  /** Why there are none yet. */
  failure: string | null = null;
  /** The text that these were found for: until others have come, nobody chooses one by mistake. */
  private foundFor = "";
  private readonly latest = new Latest();

  constructor() {
    makeAutoObservable<this, "latest">(
      this,
      { page: false, postDicts: observableRef, latest: false },
      { autoBind: true },
    );
  }

  get isWaiting(): boolean {
    return this.foundFor !== this.jobTitle.trim();
  }

  get hits(): SearchResultModel<JobDatum>[] {
    return (this.postDicts ?? []).map((post) => SearchResultModel.from(post, this.jobTitle.trim(), post.name));
  }

  async setJobTitle(jobTitle: string) {
    this.jobTitle = jobTitle;
    this.failure = null;
    const title = jobTitle.trim();
    // Dots alone would lead to another address.
    if (["", ".", ".."].includes(title)) {
      this.latest.drop();
      this.postDicts = title ? [] : null;
      this.foundFor = title;
      return;
    }
    try {
      const found = await this.latest.of(() => granted(DictionaryApi.getPostDicts(title)));
      if (!found) return;
      this.postDicts = found.data ?? [];
      this.foundFor = title;
    } catch (error) {
      this.postDicts = null; // what is there was found for another text
      this.failure = taskFeedback.reason(error);
    }
  }
}
