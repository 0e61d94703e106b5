import type { MyPropModel } from "@/model/props/my_prop_model";
import { granted } from "@/net/api_response";
import { PropApi } from "@/net/apis/prop_api";
import { PropState } from "@/shared/prop_kind";
import { type CardKind, cardKind } from "./cards";

/** The cards of a kind that the recruiter can still put to use. */
export async function unusedCards(kind: CardKind): Promise<MyPropModel[]> {
  const cards = await granted(PropApi.getMyProps(PropState.unused));
  return cards.filter((card) => cardKind(card) === kind);
}
