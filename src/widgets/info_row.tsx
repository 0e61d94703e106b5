import type { ComponentProps, PropsWithChildren } from "react";
import { NormalListItemWidget } from "./list_items";

/** A row of a person's own page. */
export const InfoRow = ({ children, ...row }: PropsWithChildren<ComponentProps<typeof NormalListItemWidget>>) => (
  <NormalListItemWidget horizontalMargin={24} verticalSpace={20} {...row} rightWidget={children} />
);

export const InfoText = ({ text, missing }: { text: string | null | undefined; missing: string }) => (
  <span className={`truncate ${text ? "" : "text-ink-faint"}`}>{text || missing}</span>
);
