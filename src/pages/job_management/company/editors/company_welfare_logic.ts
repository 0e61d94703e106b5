/*
 * Keeps the welfares a company has picked as a list of ids, apart from the offers that the server
 * sends in groups. The ids come from the page argument as comma-separated text, toggle edits them,
 * and chosen joins them with the loaded offers. Save sends that joined list and not the raw ids,
 * so it depends on the groups having arrived.
 */
import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { Task } from "@/core/task";
import type { CompanyWelfares } from "@/model/company_detail_model";
import { granted } from "@/net/api_response";
import { CompanyApi } from "@/net/apis/company_api";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** How the server's groups are called. */
const GROUPS = { 1: "保险", 2: "薪资期权", 3: "度假休假", 4: "生活补贴" } as const;
type Group = keyof typeof GROUPS;

/** What the company offers beside the pay. */
export class JMEditCompanyWelfareController implements Logic {
  page!: PageOf<"/job_management/editCompanyWelfarePage">;
  /** In the order of tapping, in which job seekers see them too. */
  private ids: readonly number[] = [];

  readonly groups = new Loaded(async () => {
    const offers = await granted(CompanyApi.getCompanyWelfareGroupDict());
    // Keys that look like integers are listed in ascending order, so the insurance group 1 comes
    // first and group 4 last. Groups without offers are dropped, which keeps them from getting a
    // tab.
    return Object.entries(GROUPS)
      .map(([group, title]) => ({ title, welfares: offers?.[Number(group) as Group] ?? [] }))
      .filter(({ welfares }) => welfares.length > 0);
  });

  readonly save = new Task(
    async (ask) => {
      if (!this.groups.value) return; // the page says that they are on their way, or why not
      if (this.chosen.length === 0) return VelmoraToast.show("请选择福利");
      // Ids that are no longer offered drop out here: with "3,99" stored and only 3 on offer, "3"
      // is sent.
      const otherWelfare = this.chosen.map(({ id }) => id).join(",");
      await ask(granted(CompanyApi.updateCompanyWelfare({ otherWelfare })));
      this.page.close();
    },
    { busy: "" },
  );

  constructor() {
    // The view takes toggle off the object before calling it, which works only because autoBind
    // ties it to this instance.
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  onInit() {
    this.ids = this.stored;
  }

  onBack(): boolean {
    // toSorted makes copies, so ids keeps its order of tapping. Both sides are sorted the same
    // way, hence [7,3] and [3,7] compare as equal.
    const isUntouched = this.ids.toSorted().join() === this.stored.toSorted().join();
    return isUntouched || this.save.pending || VelmoraDialog.askToLeave(this.page);
  }

  private get stored(): readonly number[] {
    // Splitting an empty text gives one empty piece, which Number would turn into the id 0; the
    // filter removes it first.
    return this.page.args.otherWelfare.split(",").filter(Boolean).map(Number);
  }

  /** Without those that are no longer offered. */
  get chosen(): readonly CompanyWelfares[] {
    const all = this.groups.value?.flatMap(({ welfares }) => welfares) ?? [];
    // Walking the ids, not the offers, keeps the order of tapping. An id without an offer yields
    // an empty array, which flatMap swallows, and before the groups have loaded every id ends that
    // way.
    return this.ids.flatMap((id) => all.find((welfare) => welfare.id === id) ?? []);
  }

  toggle({ id }: Pick<CompanyWelfares, "id">) {
    const others = this.ids.filter((other) => other !== id);
    // A shorter list means that the id was there and is now taken out; otherwise it goes to the
    // end. From [3,7], tapping 7 gives [3], and tapping 9 gives [3,7,9].
    this.ids = others.length < this.ids.length ? others : [...others, id ?? 0];
  }
}
