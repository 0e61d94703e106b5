import { makeAutoObservable } from "mobx";
import type { Logic } from "@/core/layer";
import type { PageOf } from "@/core/navigator";
import type { DefaultModel } from "@/model/default_model";
import { SearchResultModel } from "@/model/search_result_model";
import { choicesOf, MOST_CERTIFICATES, tellMostCertificates } from "@/utils/certificates";

/** Finds certificates and their levels by name in what the list below has loaded, and closes with one. */
export class CertificationSearchLogic implements Logic {
  page!: PageOf<"/jobhunter/me/certification_list/certification_search">;
  keyword = "";

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  search(keyword: string) {
    this.keyword = keyword;
  }

  get searchCerList(): SearchResultModel<DefaultModel>[] {
    const certificates = this.page.args.sourceList.flatMap(({ subList }) => subList ?? []);
    return SearchResultModel.among(certificates.flatMap(choicesOf), this.keyword);
  }

  onTap({ item }: SearchResultModel<DefaultModel>) {
    if (this.page.args.currentSelNum < MOST_CERTIFICATES) this.page.close(item);
    else tellMostCertificates();
  }
}
