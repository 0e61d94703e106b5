import type { ReactNode } from "react";
import type { PropAssignModel } from "@/model/props/allocation_models";
import { PropCard } from "@/pages/props/prop_card";
import { cardKind, propTexts } from "@/pages/props/prop_texts";

/** Equal cards that the company has in stock. */
export const BundleCard = ({ bundle, children }: { bundle: PropAssignModel; children?: ReactNode }) => {
  const kind = cardKind(bundle);
  const { title, line, unit } = propTexts[kind];
  return (
    <PropCard figure={bundle.num ?? 0} unit={unit} title={title} line={line} tag={tagOf(bundle)}>
      {children}
    </PropCard>
  );
};

function tagOf(bundle: PropAssignModel): string {
  const { times, exposure, validityDay } = bundle;
  if (validityDay === null) return "";
  const worth = { CHAT: `包含${times ?? 0}次畅聊`, EXPOSURE: `${exposure ?? ""}曝光` };
  return `${worth[cardKind(bundle)]}*${validityDay}天`;
}
