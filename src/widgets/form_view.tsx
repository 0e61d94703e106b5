import { Star } from "./list_items";
import { Arrow, Row } from "./row";
import { TextInput, type TextInputProps } from "./velmora_text_field";

interface FormViewProps extends Pick<TextInputProps, "type" | "inputMode" | "autoComplete" | "maxLength" | "filter"> {
  title: string;
  isMissing?: boolean;
  hint?: string;
  value: string | null;
  /** For a form of few rows. */
  isLarge?: boolean;
  /** What the row opens; without it and `onChange` it is only read. */
  onTap?: () => void;
  /** Makes the row a field of one line. */
  onChange?: (value: string) => void;
}

/** A row of a form: a small label over what is chosen or typed. */
export function FormView({ title, isMissing, hint, value, isLarge = false, onTap, onChange, ...field }: FormViewProps) {
  const size = isLarge ? "mt-8 text-17" : "mt-5 text-16";
  const color = !value ? "text-ink-faint" : onTap || onChange ? "text-ink" : "text-ink-soft";
  const Tag = onChange ? "label" : "span";
  return (
    <Row onTap={onTap} line="border-b border-ground" className="min-h-88 gap-10 py-16">
      <Tag className={`min-w-0 flex-1 ${isLarge ? "text-14 text-ink-soft" : "text-12 text-ink-faint"}`}>
        <span className="relative">
          {isMissing && <Star />}
          {title}
        </span>
        {onChange ? (
          <TextInput
            {...field}
            className={`block w-full bg-transparent text-ink ${size}`}
            placeholder={hint}
            value={value ?? ""}
            onChange={onChange}
          />
        ) : (
          <span className={`${size} ${isLarge ? "line-clamp-2" : "block truncate"} ${color}`}>
            {value || hint || "\u00a0"}
          </span>
        )}
      </Tag>
      {onTap && <Arrow />}
    </Row>
  );
}
