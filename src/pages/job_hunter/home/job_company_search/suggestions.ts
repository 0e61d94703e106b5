import { makeAutoObservable, observableRef } from "mobx";
import { Latest } from "@/core/latest";
import type { DefaultModel } from "@/model/default_model";
import { SearchResultModel } from "@/model/search_result_model";
import { CompanyApi } from "@/net/apis/company_api";

/** The text of a search field, and the posts and companies that the server suggests while it is typed. */
export class Suggestions {
  text = "";
  searchList: readonly SearchResultModel<DefaultModel>[] = [];
  private readonly latest = new Latest();

  constructor() {
    makeAutoObservable<this, "latest">(this, { searchList: observableRef, latest: false }, { autoBind: true });
  }

  async getSearchList(text: string) {
    this.text = text;
    if (text === "") return this.clear();
    const reply = await this.latest.of(() => CompanyApi.getPostOrBusiness(text)).catch(() => undefined);
    if (!reply?.isSuccess) return;
    this.searchList = (reply.responseData ?? []).map((item) => SearchResultModel.from(item, text, item.name ?? ""));
  }

  /** What is still on its way comes too late. */
  drop() {
    this.latest.drop();
  }

  clear() {
    this.drop();
    this.searchList = [];
  }
}
