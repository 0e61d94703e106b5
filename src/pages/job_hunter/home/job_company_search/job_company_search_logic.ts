import { makeAutoObservable } from "mobx";
import { UpdateSearchHistoryEvent } from "@/common/event_model";
import { StorageManager } from "@/common/storage";
import { EventBusController } from "@/controller/event_bus_controller";
import type { Layer, Logic } from "@/core/layer";
import { navigator } from "@/core/navigator";
import type { HotPostModel } from "@/model/post_list_model";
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
  hotPostList: readonly HotPostModel[] = [];

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  onInit() {
    this.page.whileOpen(
      EventBusController.eventBus.on(UpdateSearchHistoryEvent, ({ keyword }) => this.remember(keyword)),
    );
    void this.getHotPost();
  }

  jumpSearchResult(key: string) {
    void navigator.open("/jobhunter/home/post_search_result", { key });
    this.remember(key);
    this.suggestions.clear();
  }

  async clearHistoryList() {
    if (!(await VelmoraDialog.showAlert({ content: "确认删除全部搜索内容？" }))) return;
    this.searchHistoryList = [];
    StorageManager.clearUserSearchHistory();
  }

  private remember(keyword: string) {
    if (keyword.trim() === "" || this.searchHistoryList.includes(keyword)) return;
    this.searchHistoryList = [...this.searchHistoryList, keyword];
    StorageManager.saveUserSearchHistory(this.searchHistoryList.join(","));
  }

  /** A page without hot posts serves as well. */
  private async getHotPost() {
    const reply = await DictionaryApi.getHotPost(1).catch(() => null);
    this.hotPostList = reply?.responseData?.list ?? [];
  }
}
