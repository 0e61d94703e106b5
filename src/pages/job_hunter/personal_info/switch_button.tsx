/**
 * Draws a choice of two as a radio group without state of its own. A tap calls onChanged with 0
 * for the left or 1 for the right, even on the side already chosen, and the look changes only when
 * the caller passes a new selectedIndex.
 */
interface SwitchButtonProps {
  label: string;
  /** Null while neither is chosen. */
  selectedIndex: number | null;
  /**
   * Also the React keys of the buttons, so the two must differ.
   */
  titles: readonly [left: string, right: string];
  onChanged: (index: number) => void;
}

/** One of two, side by side. */
export const SwitchButton = ({ label, selectedIndex, titles, onChanged }: SwitchButtonProps) => (
  <div role="radiogroup" aria-label={label} className="flex shrink-0 rounded-4 border border-brand text-14">
    {titles.map((title, index) => (
      <button
        key={title}
        type="button"
        role="radio"
        aria-checked={index === selectedIndex}
        className={`relative h-30 px-16 transition-colors duration-150 before:absolute before:inset-x-0 before:-inset-y-10 ${index === selectedIndex ? "bg-brand text-white" : "text-brand"}`}
        onClick={() => onChanged(index)}
      >
        {title}
      </button>
    ))}
  </div>
);
