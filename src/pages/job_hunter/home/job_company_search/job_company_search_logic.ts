/*
 * Holds the state behind the job search page: suggestions, earlier searches and hot posts. A
 * search opens the result page, joins the history and clears the suggestions. Searches announced
 * on the event bus join the history as well, which is kept in memory and, joined by commas, in
 * storage.
 */
import { makeAutoObservable } from "mobx";
import { EventBusController, UpdateSearchHistoryEvent } from "@/common/event_model";
import { StorageManager } from "@/common/storage";
import type { Layer, Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { navigator } from "@/core/navigator";
import { granted } from "@/net/api_response";
import { DictionaryApi } from "@/net/apis/dictionary_api";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { Suggestions } from "./suggestions";

const stored = () => StorageManager.getUserSearchHistory();

/** Where a job seeker types what to search for, or takes it from earlier searches and from what many look for. */
export class JobCompanySearchLogic implements Logic {
  page!: Layer;
  readonly suggestions = new Suggestions();
  /** The oldest first. */
  searchHistoryList: readonly string[] = stored() ? stored().split(",") : [];
  readonly hotPosts = new Loaded(async () => (await granted(DictionaryApi.getHotPost(1)))?.list ?? []);

  constructor() {
    // autoBind lets the view take methods off the logic and pass them on as handlers.
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  onInit() {
    navigator.preload("/jobhunter/home/post_search_result");
    this.page.whileOpen(
      EventBusController.eventBus.on(UpdateSearchHistoryEvent, ({ keyword }) => this.remember(keyword)),
    );
  }

  jumpSearchResult(key: string) {
    void navigator.open("/jobhunter/home/post_search_result", { key });
    this.remember(key);
    this.suggestions.clear();
  }

  async clearHistoryList() {
    // Declining leaves both the list and the storage as they are.
    if (!(await VelmoraDialog.showAlert({ content: "确认删除全部搜索内容？" }))) return;
    this.searchHistoryList = [];
    StorageManager.clearUserSearchHistory();
  }

  private remember(keyword: string) {
    // Keywords are compared exactly, and a known one keeps its old place instead of moving to the
    // end.
    if (keyword.trim() === "" || this.searchHistoryList.includes(keyword)) return;
    this.searchHistoryList = [...this.searchHistoryList, keyword];
    StorageManager.saveUserSearchHistory(this.searchHistoryList.join(","));
  }
}
