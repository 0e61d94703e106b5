import {
  type ChangeEvent,
  type CompositionEvent,
  type InputHTMLAttributes,
  type KeyboardEvent,
  type Ref,
  useEffect,
  useImperativeHandle,
  useRef,
  useState,
} from "react";
import { S } from "@/common/l10n";

type Field = HTMLInputElement | HTMLTextAreaElement;

export interface TextInputProps
  extends Omit<InputHTMLAttributes<HTMLInputElement>, "value" | "onChange" | "autoFocus" | "maxLength" | "type"> {
  value: string;
  /** Characters that are still being composed are not told. */
  onChange: (value: string) => void;
  maxLength?: number;
  /** In fields of other types no caret can be set; an e-mail or a number has its keyboard by `inputMode`. */
  type?: "text" | "tel" | "search";
  /** Takes out what may not be entered. */
  filter?: (text: string) => string;
  /** The keyboard's action key. The keyboard closes. In a field of several lines the key then makes no new one. */
  onSubmitted?: (value: string) => void;
  /** The keyboard stays for the next text. */
  keepsKeyboard?: boolean;
  autoFocus?: boolean;
  isMultiline?: boolean;
  ref?: Ref<Field>;
}

/** A text field without looks. While characters are being composed it takes everything: its owner, limits and Enter wait. */
export function TextInput({
  value,
  onChange,
  maxLength = Number.POSITIVE_INFINITY,
  filter = (text) => text,
  onSubmitted,
  keepsKeyboard = false,
  autoFocus = false,
  isMultiline = false,
  ref,
  ...look
}: TextInputProps) {
  const field = useRef<Field>(null);
  useImperativeHandle(ref, () => field.current as Field);

  /** What the field shows meanwhile, until its owner gives another text. */
  const [composed, setComposed] = useState<{ text: string; over: string } | null>(null);

  const hasFocused = useRef(false);
  useEffect(() => {
    // Once, and without scrolling: the page may still be sliding in, and it may come back to sight later.
    const { current } = field;
    if (autoFocus && !hasFocused.current && current) {
      current.focus({ preventScroll: true });
      current.setSelectionRange(current.value.length, current.value.length);
    }
    hasFocused.current = true;
  }, [autoFocus]);

  const take = (field: Field) => {
    const caret = field.selectionStart ?? field.value.length;
    const [text, before] = fit(filter(field.value.slice(0, caret)), filter(field.value.slice(caret)), maxLength);
    if (text !== field.value) {
      field.value = text;
      field.setSelectionRange(before.length, before.length);
    }
    if (text !== value) onChange(text);
  };

  const Tag = (isMultiline ? "textarea" : "input") as "input";
  return (
    <Tag
      {...look}
      ref={field as Ref<HTMLInputElement>}
      value={composed?.over === value ? composed.text : value}
      onChange={({ target, nativeEvent }: ChangeEvent<Field>) =>
        (nativeEvent as InputEvent).isComposing ? setComposed({ text: target.value, over: value }) : take(target)
      }
      onCompositionEnd={({ currentTarget }: CompositionEvent<Field>) => {
        setComposed(null);
        take(currentTarget);
      }}
      onKeyDown={(event: KeyboardEvent<Field>) => {
        // Key code 229 is an Enter that chooses characters.
        if (event.key !== "Enter" || event.nativeEvent.isComposing || event.keyCode === 229) return;
        if (isMultiline && !onSubmitted) return;
        event.preventDefault();
        if (!keepsKeyboard) event.currentTarget.blur();
        onSubmitted?.(value);
      }}
    />
  );
}

/** Cuts what is too long where it was entered, just before the caret; never half a character. */
function fit(before: string, after: string, limit: number): [text: string, before: string] {
  const [head, tail] = [[...before], [...after]];
  const kept = head.slice(0, Math.max(0, limit - tail.length)).join("");
  return [kept + tail.slice(0, limit).join(""), kept];
}

const FIELD = "h-full w-full min-w-0 bg-transparent text-14";

type Told = Pick<TextInputProps, "value" | "onChange" | "onSubmitted">;

const DigitField = ({ hint, ...field }: TextInputProps & { hint: string }) => (
  <TextInput type="tel" enterKeyHint="done" placeholder={hint} aria-label={hint} className={FIELD} {...field} />
);

/** A number as it stands among a phone's contacts: "+86 135 0013 8101". */
export const phoneDigits = (text: string) =>
  text
    .normalize("NFKC")
    .replace(/[^\d+]|(?<!^)\+/g, "")
    .replace(/^\+86|^(00)?86(?=1\d{10}$)/, "");

interface PhoneFieldProps extends Told {
  autofoucs?: boolean;
  hintText?: string;
  phoneFocus?: Ref<Field>;
}

export const phoneField = ({
  autofoucs = true,
  hintText = S.current.pls_input_phone_number,
  phoneFocus,
  ...text
}: PhoneFieldProps) => (
  <DigitField
    {...text}
    ref={phoneFocus}
    hint={hintText}
    autoComplete="tel-national"
    maxLength={11}
    filter={phoneDigits}
    autoFocus={autofoucs}
  />
);

interface VerifyCodeFieldProps extends Told {
  autofocus?: boolean;
  codeFocus?: Ref<Field>;
}

export const verifyCodeField = ({ autofocus = false, codeFocus, ...text }: VerifyCodeFieldProps) => (
  <DigitField
    {...text}
    ref={codeFocus}
    hint={S.current.pls_input_verify_code}
    autoComplete="one-time-code"
    maxLength={6}
    filter={(text) => text.replace(/\D/g, "")}
    autoFocus={autofocus}
  />
);
