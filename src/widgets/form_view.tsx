import { Arrow, Row } from "./row";
import { TextInput } from "./velmora_text_field";

interface FormViewProps {
  title: string;
  hint?: string;
  value: string;
  valueColor?: string;
  /** What the row opens; without it and `onChange` it is only read. */
  onTap?: () => void;
  /** Makes the row a field of one line. */
  onChange?: (value: string) => void;
  maxLength?: number;
}

const VALUE = "mt-5 block w-full min-w-0 truncate bg-transparent text-16";

/** A row of a form: a small label over what is chosen or typed. */
export function FormView({ title, hint = "", value, valueColor, onTap, onChange, maxLength = 10 }: FormViewProps) {
  const color = value ? valueColor : undefined;
  return (
    <Row onTap={onTap} line="border-b border-ground" className="min-h-88 gap-10 py-16">
      {onChange ? (
        // biome-ignore lint/a11y/noLabelWithoutControl: the field is what TextInput draws
        <label className="min-w-0 flex-1 text-12 text-ink-faint">
          {title}
          <TextInput
            className={`${VALUE} text-ink`}
            style={{ color }}
            placeholder={hint}
            maxLength={maxLength}
            value={value}
            onChange={onChange}
          />
        </label>
      ) : (
        <span className="min-w-0 flex-1 text-12 text-ink-faint">
          {title}
          <span className={`${VALUE} ${value ? "text-ink" : ""}`} style={{ color }}>
            {value || hint || "\u00a0"}
          </span>
        </span>
      )}
      {onTap && <Arrow />}
    </Row>
  );
}

/** Saves, at the right of an app bar. */
export const ActionsSave = ({ onTap }: { onTap: () => void }) => (
  <button
    type="button"
    className="relative mr-12 h-32 w-96 rounded-16 bg-brand-gradient text-16 font-bold text-white before:absolute before:-inset-6"
    onClick={() => onTap()}
  >
    保存
  </button>
);
