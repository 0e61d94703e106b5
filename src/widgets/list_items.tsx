import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { DictionaryEnum } from "@/common/dictionary_enum";
import { nameOf } from "@/controller/dictionary_controller";
import type { CompanyModel } from "@/model/company_model";
import { Arrow, Row } from "./row";
import { unit } from "./unit";
import { SwitchButton } from "./velmora_choice";
import { VelmoraImage } from "./velmora_image";

/** Says that something has to be filled in. In the margin: the title does not move when the star goes. */
const Star = () => <span className="absolute -left-10 text-brand">*</span>;

interface ChooseListItemProps {
  title: string;
  isMissing?: boolean;
  subtitle?: string;
  titleSize?: number;
  subtitleSize?: number;
  titleColor?: string;
  subtitleColor?: string;
  showArrow?: boolean;
  onTap?: () => void;
  /** With it the row ends in a choice of two in place of the arrow. */
  isSwitch?: boolean;
  selectedIndex?: number;
  leftTitle?: string;
  rightTitle?: string;
  onSwitch?: (index: number) => void;
}

/** A row of a form: what is chosen, and a way to choose. */
export function ChooseListItem({
  title,
  isMissing = false,
  subtitle,
  titleSize = 16,
  subtitleSize = 12,
  titleColor = "#333333",
  subtitleColor = "#999999",
  showArrow = true,
  onTap,
  isSwitch = false,
  selectedIndex = 0,
  leftTitle,
  rightTitle,
  onSwitch = () => {},
}: ChooseListItemProps) {
  return (
    <Row onTap={isSwitch ? undefined : onTap} line="border-b border-ground" className="h-68 justify-between">
      <span className="min-w-0">
        <span className="relative block" style={{ fontSize: unit(titleSize), color: titleColor }}>
          {isMissing && <Star />}
          {title}
        </span>
        {subtitle !== undefined && (
          <span
            className="mt-5 block max-w-260 truncate"
            style={{ fontSize: unit(subtitleSize), color: subtitleColor }}
          >
            {subtitle}
          </span>
        )}
      </span>
      {isSwitch ? (
        <SwitchButton
          selectedIndex={selectedIndex}
          label={title}
          leftTitle={leftTitle}
          rightTitle={rightTitle}
          onChanged={onSwitch}
        />
      ) : (
        showArrow && <Arrow />
      )}
    </Row>
  );
}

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
