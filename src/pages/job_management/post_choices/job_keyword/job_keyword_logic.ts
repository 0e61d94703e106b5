import { makeAutoObservable, observableRef } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { KeywordDatum } from "@/model/keyword_model";
import { granted } from "@/net/api_response";
import { PostApi } from "@/net/apis/post_api";
import { afterTap } from "@/widgets/after_tap";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { askKeyword } from "./ask_keyword";

const MOST = 5;

/** Posts keep the texts alone, so that a keyword which comes back from one is known by its text. */
const keyOf = ({ k }: KeywordDatum) => k;

/** Chooses what a post should be found by: tags that fit its category, and the recruiter's own. */
export class JobKeywordLogic implements Logic {
  page!: PageOf<"/job_management/job_keyword">;
  readonly keywordModel = new Loaded(() => granted(PostApi.getTagsList(this.page.args.jobDatum.id)));
  keywordDatumList: readonly KeywordDatum[] = [];
  private own: readonly KeywordDatum[] = [];

  constructor() {
    makeAutoObservable<this, "own">(
      this,
      { page: false, keywordModel: false, keywordDatumList: observableRef, own: observableRef },
      { autoBind: true },
    );
  }

  onInit() {
    this.keywordDatumList = this.page.args.keywordDatumList;
  }

  /** What was chosen before comes first: it is there at once, and stays in its place. */
  get offered(): readonly KeywordDatum[] {
    const all = [...this.page.args.keywordDatumList, ...(this.keywordModel.value?.data ?? []), ...this.own];
    return [...new Map(all.map((keyword) => [keyOf(keyword), keyword])).values()];
  }

  get hasSelected(): boolean {
    return this.keywordDatumList.length > 0;
  }

  isChosen(keyword: KeywordDatum): boolean {
    return this.keywordDatumList.some((other) => keyOf(other) === keyOf(keyword));
  }

  toggle(keyword: KeywordDatum) {
    const after = afterTap(this.keywordDatumList, keyword, MOST, keyOf);
    if (after) this.keywordDatumList = after;
    else VelmoraToast.show(`最多可选${MOST}条`);
  }

  async showCustomDialog() {
    const k = await askKeyword();
    if (k === null) return;
    if (k === "") VelmoraToast.show("招聘偏好不能为空");
    else this.own = [...this.own, new KeywordDatum({ k })];
  }

  submit() {
    if (this.hasSelected) this.page.close(this.keywordDatumList);
    else VelmoraToast.show("请选择关键词");
  }
}
