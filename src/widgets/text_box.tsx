import { TextInput, type TextInputProps } from "./velmora_text_field";

interface TextCountProps {
  text: string;
  limit: number;
  /** Grey as its limit is. */
  isQuiet?: boolean;
}

/** How much of its limit a text has used, in characters as the field counts them. */
export const TextCount = ({ text, limit, isQuiet = false }: TextCountProps) => (
  <span className="shrink-0 text-12 text-ink-faint tabular-nums" aria-hidden="true">
    <span className={isQuiet ? "" : "text-brand"}>{[...text].length}</span>/{limit}
  </span>
);

/** For a text of one paragraph. Two numbers or Latin words in lines of their own stay two. */
export const inOneLine = (text: string) => text.replace(/(?<=\w)\n+(?=\w)/g, " ").replaceAll("\n", "");

interface TextBoxProps extends TextInputProps, Pick<TextCountProps, "isQuiet"> {
  maxLength: number;
  /** Of the box, its height among them: the text scrolls in it. */
  className?: string;
}

/** A framed text of several lines over its counter. With `onSubmitted` it is one paragraph, and Enter is done with it. */
export const TextBox = ({ className = "h-140", isQuiet = false, ...field }: TextBoxProps) => (
  // biome-ignore lint/a11y/noLabelWithoutControl: the field is what TextInput draws
  <label className={`flex flex-col rounded-4 border-[0.5px] border-[#979797]/34 ${className}`}>
    <TextInput
      filter={field.onSubmitted && inOneLine}
      enterKeyHint={field.onSubmitted && "done"}
      {...field}
      isMultiline
      className="min-h-0 w-full flex-1 resize-none bg-transparent px-12 pt-10 text-14 leading-21"
    />
    <span className="self-end px-12 py-6">
      <TextCount text={field.value} limit={field.maxLength} isQuiet={isQuiet} />
    </span>
  </label>
);

/** A text of one line that has its page to itself, underlined, with its counter where it has a limit. */
export const TextLine = (field: TextInputProps) => (
  // biome-ignore lint/a11y/noLabelWithoutControl: the field is what TextInput draws
  <label className="flex h-56 shrink-0 items-center gap-12 border-b border-ground">
    <TextInput autoFocus autoComplete="off" {...field} className="h-full min-w-0 flex-1 bg-transparent text-16" />
    {field.maxLength && <TextCount text={field.value} limit={field.maxLength} />}
  </label>
);
