import { PropState } from "@/common/prop_kind";
import { navigator } from "@/core/navigator";
import { PagedList } from "@/core/paged_list";
import type { MyPropModel } from "@/model/props/my_prop_model";
import { PropApi } from "@/net/apis/prop_api";
import { wholeList } from "@/net/list_reply";
import { cardPages } from "../card_pages";
import { cardKind } from "../prop_texts";

const cardsIn = (state: PropState) =>
  new PagedList<MyPropModel>(
    () => wholeList(PropApi.getMyProps(state)),
    ({ id }) => id,
  );

/** The recruiter's cards, and those of the company whose administrator they are. */
export class MyCardsLogic {
  readonly tabs = [
    { title: "未使用", state: PropState.unused, cards: cardsIn(PropState.unused) },
    { title: "使用中", state: PropState.inUse, cards: cardsIn(PropState.inUse) },
    { title: "已使用", state: PropState.over, cards: cardsIn(PropState.over) },
  ] as const;

  use(card: MyPropModel) {
    void navigator.open(cardPages[cardKind(card)].use, { card });
  }

  showEffect(card: MyPropModel) {
    void navigator.open(cardPages[cardKind(card)].effect, { card });
  }
}
