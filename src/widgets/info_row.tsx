import type { ComponentProps, PropsWithChildren } from "react";
import { NormalListItemWidget } from "./list_items";
import { inOneLine } from "./text_box";
import { TextInput, type TextInputProps } from "./velmora_text_field";

/** A row of a person's own page, or of a short form. */
export const InfoRow = ({ children, ...row }: PropsWithChildren<ComponentProps<typeof NormalListItemWidget>>) => (
  <NormalListItemWidget horizontalMargin={24} verticalSpace={20} {...row} rightWidget={children} />
);

export const InfoText = ({ text, missing }: { text: string | null | undefined; missing: string }) => (
  <span className={`truncate ${text ? "" : "text-ink-faint"}`}>{text || missing}</span>
);

interface FieldRowProps extends Omit<TextInputProps, "type"> {
  title: string;
  hint: string;
}

/** A row of such a form in which something has to be typed. It grows with its text, so that a long name can be checked. */
export const FieldRow = ({ title, hint, ...field }: FieldRowProps) => (
  // biome-ignore lint/a11y/noLabelWithoutControl: the field is what TextInput draws
  <label className="block">
    <InfoRow title={title} isMissing showArrow>
      <span className="grid min-w-0 flex-1 text-right text-wrap *:col-start-1 *:row-start-1">
        {/* As high as its text, where fields can't be that by themselves. */}
        <span className="invisible" aria-hidden="true">
          {field.value || hint}
        </span>
        <TextInput
          autoComplete="off"
          enterKeyHint="done"
          placeholder={hint}
          filter={inOneLine}
          onSubmitted={() => {}}
          {...field}
          isMultiline
          className="h-0 min-h-full min-w-0 resize-none overflow-hidden bg-transparent text-right supports-[field-sizing:content]:field-sizing-content supports-[field-sizing:content]:h-auto"
        />
      </span>
    </InfoRow>
  </label>
);
