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
import { seenByAll } from "@/shared/as_seen";
import { latin } from "@/shared/latin";

type Field = HTMLInputElement | HTMLTextAreaElement;

export interface TextInputProps
  extends Omit<InputHTMLAttributes<HTMLInputElement>, "value" | "onChange" | "autoFocus" | "maxLength" | "type"> {
  value: string;
  /** Not called while characters are being composed (IME). */
  onChange: (value: string) => void;
  maxLength?: number;
  /** Other types allow no caret position; for their keyboards use `inputMode`. */
  type?: "text" | "tel" | "search";
  /** Removes characters that aren't allowed. */
  filter?: (text: string) => string;
  /** Enter, or the keyboard's action key. In a textarea Shift+Enter begins a new line, unless the filter removes it. */
  onSubmitted?: (value: string) => void;
  /** The keyboard stays open after Enter. */
  keepsKeyboard?: boolean;
  autoFocus?: boolean;
  isMultiline?: boolean;
  /** Of a textarea: how many lines are in sight. */
  rows?: number;
  ref?: Ref<Field>;
}

/** The text field under all others, without styles. Handles IME composition: limit, filter and Enter wait for its end. */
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

  /** The text while it is being composed. */
  const [composed, setComposed] = useState<{ text: string; over: string } | null>(null);

  const hasFocused = useRef(false);
  useEffect(() => {
    // In place of `autoFocus`, which would scroll, and focus again each time the page is shown.
    const { current } = field;
    if (autoFocus && !hasFocused.current && current) {
      current.focus({ preventScroll: true });
      current.setSelectionRange(current.value.length, current.value.length);
    }
    hasFocused.current = true;
  }, [autoFocus]);

  const take = (field: Field) => {
    const caret = field.selectionEnd ?? field.value.length; // a text that was dropped is selected
    // What has just been entered ends at the caret.
    const typed = seenByAll(field.value.slice(0, caret));
    const head = isMultiline ? typed : typed.replaceAll("\n", " ");
    const [text, before] = fit(filter(head), filter(field.value.slice(caret)), maxLength);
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
        // Key code 229: an Enter that ends an IME composition.
        if (event.key !== "Enter" || event.nativeEvent.isComposing || event.keyCode === 229) return;
        if (isMultiline && (!onSubmitted || event.shiftKey)) return;
        event.preventDefault();
        if (!keepsKeyboard) event.currentTarget.blur();
        onSubmitted?.(value);
      }}
    />
  );
}

/** Cuts a text that is too long just before the caret, where it was entered; never half a character (emoji). */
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

export const digits = (text: string) => latin(text).replace(/\D/g, "");

/** From a pasted number, such as "+86 135 0013 8101". */
export const phoneDigits = (text: string) =>
  latin(text)
    .replace(/[^\d+]|(?<!^)\+/g, "")
    .replace(/^\+86|^(00)?86(?=1\d{10}$)/, "");

/** Makes any field one for an email. */
export const forEmail = {
  inputMode: "email",
  autoComplete: "email",
  autoCapitalize: "none",
  filter: latin,
} satisfies Partial<TextInputProps>;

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
    filter={digits}
    autoFocus={autofocus}
  />
);
