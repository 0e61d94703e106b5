import { Row } from "./row";
import { VelmoraSwitch } from "./velmora_switch";

interface SwitchRowProps {
  /** What the row belongs to, small above its title. */
  caption?: string;
  title: string;
  subtitle?: string;
  /** The switch comes once this is known. */
  isOn?: boolean;
  /** Asks for the other value; the switch moves when its owner gives it. */
  onSwitch: () => void;
}

/** Something that is on or off, and what that means. */
export const SwitchRow = ({ caption, title, subtitle, isOn, onSwitch }: SwitchRowProps) => (
  <Row className="min-h-64 justify-between gap-12 py-14 text-15">
    <span>
      {caption && <span className="mb-6 block text-12 text-ink-faint">{caption}</span>}
      {title}
      {subtitle && <span className="mt-4 block text-12 text-ink-soft">{subtitle}</span>}
    </span>
    <span className="-mr-9 flex w-59 shrink-0">
      {isOn !== undefined && (
        <span className="flex animate-late">
          <VelmoraSwitch value={isOn} onChanged={() => onSwitch()} aria-label={title} />
        </span>
      )}
    </span>
  </Row>
);
