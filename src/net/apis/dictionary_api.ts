import { DefaultModel } from "@/model/default_model";
import { HotPostListModel } from "@/model/post_list_model";
import { get, map, read, readList } from "../operation";

export const DictionaryApi = {
  getDictList: (category: number) => get("/system/dictionary/list", { category }, readList(DefaultModel)),
  /** Several categories, their numbers joined by ",": a list of items under each number. */
  getDictionaryList: (categories: string) => get(`/system/dictionary/listby/${categories}`, undefined, map),
  getHotPost: (pageNum: number) =>
    get("/system/dictionary/getHotPost", { pageNum, pageSize: 8 }, read(HotPostListModel, { guard: "if present" })),
};
