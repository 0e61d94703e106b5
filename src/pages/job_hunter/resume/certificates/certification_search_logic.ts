import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { DefaultModel } from "@/model/default_model";
import { SearchResultModel } from "@/model/search_result_model";
import { asSeen } from "@/shared/as_seen";
import { choicesOf, MOST_CERTIFICATES, tellMostCertificates } from "@/widgets/sheets/certificates";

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

  /** Levels also by the name of their certificate. Behind them stands what was typed: the tree doesn't know them all. */
  get searchCerList(): SearchResultModel<DefaultModel>[] {
    const typed = this.keyword.trim();
    const wanted = asSeen(typed);
    if (wanted === "") return [];
    const seen = ({ name }: DefaultModel) => asSeen(name ?? "");
    const holds = (one: DefaultModel) => seen(one).includes(wanted);
    const found = this.page.args.sourceList
      .flatMap(({ subList }) => subList ?? [])
      .flatMap((certificate) => (holds(certificate) ? choicesOf(certificate) : choicesOf(certificate).filter(holds)));
    // The resume joins the names with ",".
    if (!found.some((one) => seen(one) === wanted)) found.push(new DefaultModel({ name: typed.replaceAll(",", "，") }));
    const shown = ({ code, name }: DefaultModel) => (code === null ? `添加“${name}”` : (name ?? ""));
    return found.map((item) => SearchResultModel.from(item, typed, shown(item)));
  }

  onTap({ item }: SearchResultModel<DefaultModel>) {
    if (this.page.args.currentSelNum < MOST_CERTIFICATES) this.page.close(item);
    else tellMostCertificates();
  }
}
