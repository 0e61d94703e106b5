import { makeAutoObservable, observableRef } from "mobx";
import { Latest } from "@/core/latest";
import type { DefaultModel } from "@/model/default_model";
import { SearchResultModel } from "@/model/search_result_model";
import { CompanyApi } from "@/net/apis/company_api";

/** The text of a search field, and the posts and companies that the server suggests while it is typed. */
export class Suggestions {
  text = "";
  searchList: readonly SearchResultModel<DefaultModel>[] = [];
  /** These were found for an earlier text. */
  isWaiting = false;
  private readonly latest = new Latest();

  constructor() {
    makeAutoObservable<this, "latest">(this, { searchList: observableRef, latest: false }, { autoBind: true });
  }

  async getSearchList(text: string) {
    this.text = text;
    if (text === "") return this.clear();
    this.isWaiting = true;
    const reply = await this.latest.of(() => CompanyApi.getPostOrBusiness(text)).catch(() => null);
    if (reply === undefined) return; // overtaken
    this.isWaiting = false;
    if (!reply?.isSuccess) return; // what was found before may still be meant
    this.searchList = (reply.responseData ?? []).map((item) => SearchResultModel.from(item, text, item.name ?? ""));
  }

  /** The field has been left: what is still on its way comes too late, unless it takes the place of others. */
  leave() {
    if (this.searchList.length === 0) this.latest.drop();
  }

  clear() {
    this.latest.drop();
    this.searchList = [];
  }
}
