import { DefaultModel } from "@/model/default_model";
import { PostDictsModel } from "@/model/post_dicts_model";
import { HotPostListModel } from "@/model/post_list_model";
import { part } from "../http_utils";
import { get, map, read, readList } from "../operation";

export const DictionaryApi = {
  getDictList: (category: number) => get("/system/dictionary/list", { category }, readList(DefaultModel)),
  /** Several categories, their numbers joined by ",": a list of items under each number. */
  getDictionaryList: (categories: string) => get(`/system/dictionary/listby/${part(categories)}`, undefined, map),
  /** The post categories whose names hold a text. */
  getPostDicts: (title: string) =>
    get(`/system/dictionary/getPostDicts/${part(title)}`, undefined, read(PostDictsModel, { from: "body" })),
  getHotPost: (pageNum: number) =>
    get("/system/dictionary/getHotPost", { pageNum, pageSize: 8 }, read(HotPostListModel, { guard: "if present" })),
};
