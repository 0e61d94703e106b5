/*
 * Draws one bundle as a prop card: the wording comes from the entry for its kind, the figure from
 * the bundle, and the caller's children go inside.
 */
import type { ReactNode } from "react";
import type { PropAssignModel } from "@/model/props/allocation_models";
import { PropCard } from "@/pages/props/prop_card";
import { cardKind, cards } from "../cards";

/** Equal cards that the company has in stock. */
export const BundleCard = ({ bundle, children }: { bundle: PropAssignModel; children?: ReactNode }) => {
  const { title, line, unit, stocks } = cards[cardKind(bundle)];
  const { num, validityDay } = bundle;
  // A bundle without validityDay gets an empty tag; with 3 the tag ends in "*3天".
  const tag = validityDay === null ? "" : `${stocks(bundle)}*${validityDay}天`;
  return (
    <PropCard figure={num ?? 0} unit={unit} title={title} line={line} tag={tag}>
      {children}
    </PropCard>
  );
};
