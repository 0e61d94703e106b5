/*
 * Draws companies to choose from and the bar below them that takes them all at once. Both parts
 * read a CompanyChoice that is handed in and pass taps back to it, so they hold no state of their
 * own and, as observers, redraw when the choice changes.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import type { CorporationModel } from "@/model/corporation_model";
import { Row } from "@/widgets/row";
import { CheckRadioWidget } from "@/widgets/velmora_choice";
import type { CompanyChoice } from "./company_choice";

/** A company that a tap chooses, or no longer. */
export const CompanyChoiceRow = observer(
  ({ company, choice }: { company: CorporationModel; choice: CompanyChoice }) => {
    // Without an id there is nothing to choose by: the row then gets no tap handler and no mark,
    // and shows just the name.
    const { corporationId: id, corporationName } = company;
    const isSelected = choice.isSelected(id);
    return (
      <Row
        onTap={id === null ? undefined : () => choice.select(id)}
        aria-pressed={isSelected}
        className="min-h-56 gap-12"
      >
        {id !== null && <CheckRadioWidget selected={isSelected} />}
        <span className="min-w-0 flex-1 py-8 text-15">{corporationName}</span>
      </Row>
    );
  },
);

interface BarProps {
  title: string;
  /**
   * Has to be the object that the rows above also get, or the mark for all would not agree with
   * theirs.
   */
  choice: CompanyChoice;
  /** Buttons: what can be done with the chosen ones. */
  children: ReactNode;
}

/** Below companies to choose from: chooses all that are shown. */
export const CompanyChoiceBar = observer(({ title, choice, children }: BarProps) => (
  <div className="border-t-[0.5px] border-line">
    <button
      type="button"
      aria-pressed={choice.selectAll}
      className="flex min-h-44 w-full items-center gap-12 px-24 text-left text-14"
      onClick={choice.onTapSelectAll}
    >
      <CheckRadioWidget selected={choice.selectAll} />
      <span className="min-w-0 truncate">{title}</span>
    </button>
    <div className="flex gap-12 px-24 pb-12 *:flex-1">{children}</div>
  </div>
));
