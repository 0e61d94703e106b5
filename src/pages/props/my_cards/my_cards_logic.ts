/*
 * Holds a recruiter's cards in three lists, one for each state, for a tabbed page to show. While
 * the page is open, followOwnRecord holds a function that reloads all three, as a card may pass
 * from one list to another. A tap on a card looks up its kind in the shared table to find where to
 * go.
 */
import { followOwnRecord } from "@/controller/follow_own_record";
import type { Logic, PageOf } from "@/core/layer";
import { navigator } from "@/core/navigator";
import { PagedList } from "@/core/paged_list";
import type { MyPropModel } from "@/model/props/my_prop_model";
import { PropApi } from "@/net/apis/prop_api";
import { wholeList } from "@/net/list_reply";
import { PropState } from "@/shared/prop_kind";
import { cardKind, cards } from "../cards";

const cardsIn = (state: PropState) =>
  new PagedList<MyPropModel>(
    () => wholeList(PropApi.getMyProps(state)),
    ({ id }) => id,
  );

/** The recruiter's cards, and those of the company whose administrator they are. */
export class MyCardsLogic implements Logic {
  page!: PageOf<"/job_management/prop/list">;
  readonly tabs = [
    { title: "未使用", state: PropState.unused, cards: cardsIn(PropState.unused) },
    { title: "使用中", state: PropState.inUse, cards: cardsIn(PropState.inUse) },
    { title: "已使用", state: PropState.over, cards: cardsIn(PropState.over) },
  ] as const;

  onInit() {
    this.page.whileOpen(followOwnRecord(this.renew)); // colleagues are given cards
  }

  /**
   * An arrow field keeps its this when handed over bare. Inside the loop, cards is a tab's list,
   * not the imported table.
   */
  private readonly renew = () => {
    for (const { cards } of this.tabs) void cards.refreshSilently();
  };

  /**
   * Needs no this, so the view can take it off the logic and call it bare.
   */
  use(card: MyPropModel) {
    void navigator.open(cards[cardKind(card)].use, { card });
  }

  showEffect(card: MyPropModel) {
    void navigator.open(cards[cardKind(card)].effect, { card });
  }
}
