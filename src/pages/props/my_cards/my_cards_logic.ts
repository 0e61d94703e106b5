import { type CardKind, PropState } from "@/common/prop_kind";
import { navigator } from "@/core/navigator";
import { PagedList } from "@/core/paged_list";
import type { MyPropModel } from "@/model/props/my_prop_model";
import { PropApi } from "@/net/apis/prop_api";
import { wholeList } from "@/net/list_reply";
import { cardKind } from "../prop_texts";

const cardsIn = (state: PropState) =>
  new PagedList<MyPropModel>(
    () => wholeList(PropApi.getMyProps(state)),
    ({ id }) => id,
  );

/** Where a card is put to use, and where one reads what it has brought. */
const PAGES = {
  CHAT: { use: "/job_management/prop_chat_use", effect: "/job_management/prop_chat_details" },
  EXPOSURE: { use: "/job_management/prop_exposure_use", effect: "/job_management/prop_exposure_details" },
} as const satisfies Record<CardKind, object>;

/** The recruiter's cards; an administrator's are the company's. */
export class MyCardsLogic {
  readonly tabs = [
    { title: "未使用", state: PropState.unused, cards: cardsIn(PropState.unused) },
    { title: "使用中", state: PropState.inUse, cards: cardsIn(PropState.inUse) },
    { title: "已使用", state: PropState.over, cards: cardsIn(PropState.over) },
  ] as const;

  use(card: MyPropModel) {
    void navigator.open(PAGES[cardKind(card)].use, { card });
  }

  showEffect(card: MyPropModel) {
    void navigator.open(PAGES[cardKind(card)].effect, { card });
  }
}
