import type { ComponentProps, PropsWithChildren } from "react";
import { NormalListItemWidget } from "./list_items";
import { TextInput, type TextInputProps } from "./velmora_text_field";

/** A row of a person's own page, or of a short form. */
export const InfoRow = ({ children, ...row }: PropsWithChildren<ComponentProps<typeof NormalListItemWidget>>) => (
  <NormalListItemWidget horizontalMargin={24} verticalSpace={20} {...row} rightWidget={children} />
);

export const InfoText = ({ text, missing }: { text: string | null | undefined; missing: string }) => (
  <span className={`truncate ${text ? "" : "text-ink-faint"}`}>{text || missing}</span>
);

/** A row of such a form in which something has to be typed. */
export const FieldRow = ({ title, hint, ...field }: TextInputProps & { title: string; hint: string }) => (
  // biome-ignore lint/a11y/noLabelWithoutControl: the field is what TextInput draws
  <label className="block">
    <InfoRow title={title} isMissing showArrow>
      <TextInput
        autoComplete="off"
        enterKeyHint="done"
        placeholder={hint}
        {...field}
        className="min-w-0 flex-1 bg-transparent text-right"
      />
    </InfoRow>
  </label>
);
