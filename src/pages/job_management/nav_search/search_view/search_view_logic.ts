/*
 * Runs a talent search for one post. The post and the first keyword come from the page's
 * arguments; after that, keywords and the sort order are passed to a TalentFeed, which holds the
 * rows.
 */
import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { ListByUserIdSort } from "@/model/recruit_talent/list_by_user_id_sort";
import { followResumes, followTalents } from "../../talents/talent_actions";
import { TalentFeed } from "../../talents/talent_feed";
import { TalentSortBottomSheet } from "../talent_sort_bottom_sheet";

/** The talents that a keyword finds for a post. */
export class SearchViewLogic implements Logic {
  page!: PageOf<"/job_management/searchViewPage">;
  readonly feed = new TalentFeed(new ListByUserIdSort(), { search: true });
  /** What stands in the field; the list may have been asked for with something older. */
  keyword = "";

  /**
   * autoBind lets the view pass onSearch and showSortPicker on as bare handlers.
   */
  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  onInit() {
    const { postId, postName, key } = this.page.args;
    this.page.whileOpen(
      followTalents(this.feed.talents),
      followResumes(() => [this.feed.talents]),
    );
    // Must come before onSearch, because the feed starts with an empty post and would ask for that
    // one.
    this.feed.post = new ListByUserIdSort({ id: postId, postName });
    this.onSearch(key);
  }

  onSearch(key: string) {
    this.keyword = key;
    void this.feed.ask({ key });
  }

  async showSortPicker() {
    const activity = await TalentSortBottomSheet.show(this.feed.wishes.activity ?? false);
    // Null means that nothing was chosen. False is a real choice, so a plain truth test would lose
    // it.
    if (activity !== null) await this.feed.ask({ activity });
  }
}
