import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { DictionaryEnum, nameOf } from "@/common/dictionary_controller";
import type { CompanyModel } from "@/model/company_model";
import { Arrow, Row } from "./row";
import { unit } from "./unit";
import { VelmoraImage } from "./velmora_image";

/** Says that something has to be filled in. In the margin: the title does not move when the star goes. */
export const Star = () => <span className="absolute -left-10 text-brand">*</span>;

interface ChooseListItemProps {
  title: string;
  isMissing?: boolean;
  subtitle?: string | null;
  /** Stands there while nothing is chosen. */
  hint?: string;
  onTap?: () => void;
  /** At the row's end, in place of the arrow. */
  children?: ReactNode;
}

/** A low row of a form: what is chosen, and a way to choose. */
export const ChooseListItem = ({ title, isMissing, subtitle, hint, onTap, children }: ChooseListItemProps) => (
  <Row onTap={onTap} line="border-b border-ground" className="h-68 justify-between">
    <span className="min-w-0 text-13 text-ink-faint">
      <span className="relative block">
        {isMissing && <Star />}
        {title}
      </span>
      <span className="mt-5 block max-w-260 truncate text-16 empty:hidden">
        {subtitle ? <span className="text-ink">{subtitle}</span> : hint}
      </span>
    </span>
    {children ?? (onTap && <Arrow />)}
  </Row>
);

interface NormalListItemProps {
  title?: string;
  isMissing?: boolean;
  /** Takes the place of the title. */
  titleWidget?: ReactNode;
  rightWidget?: ReactNode;
  /** Small, under the row. */
  note?: string;
  /** Makes the whole row one button; without it the row may hold buttons of its own. */
  onTap?: () => void;
  showArrow?: boolean;
  horizontalMargin?: number;
  verticalSpace?: number;
}

/** A row of a settings page. */
export function NormalListItemWidget({
  title,
  isMissing = false,
  titleWidget,
  rightWidget,
  note,
  onTap,
  showArrow = !!onTap,
  horizontalMargin = 25,
  verticalSpace = 25,
}: NormalListItemProps) {
  const Tag = onTap ? "button" : "div";
  return (
    <Tag
      {...(onTap && { type: "button", onClick: () => onTap() })}
      className={`block w-full text-left text-14 ${onTap ? "presses-row" : ""}`}
      style={{ padding: `0 ${unit(horizontalMargin)}` }}
    >
      <span className="block border-b-[0.4px] border-line" style={{ padding: `${unit(verticalSpace)} 0` }}>
        <span className="flex items-center">
          {titleWidget ? (
            <span className="min-w-0 flex-1">{titleWidget}</span>
          ) : (
            <span className="relative mr-auto shrink-0 pr-10 text-ink-soft">
              {isMissing && <Star />}
              {title}
            </span>
          )}
          {rightWidget}
          <span className="w-10 shrink-0" />
          {showArrow && <Arrow />}
        </span>
        {note && <span className="mt-6 block text-12 text-ink-faint">{note}</span>}
      </span>
    </Tag>
  );
}

/** A company in a list of results. */
export const CompanyListWidget = observer(({ company, onTap }: { company: CompanyModel; onTap: () => void }) => {
  const facts = [
    nameOf(company.financeStage, DictionaryEnum.financing),
    nameOf(company.scale, DictionaryEnum.scaleOfCompany),
    company.tradeInfo?.cname,
  ];
  return (
    <Row onTap={onTap} margin={16} className="h-77 py-14">
      {VelmoraImage.companyLogo(company.logo, { width: 48, height: 48, radius: 12 })}
      <span className="ml-16 flex h-full min-w-0 flex-1 flex-col justify-between">
        <span className="truncate text-17">{company.name}</span>
        <span className="truncate text-12 text-ink-faint">{facts.filter(Boolean).join(" ")}</span>
      </span>
      <span className="w-20 shrink-0" />
      <Arrow className="text-ink-soft" />
    </Row>
  );
});
