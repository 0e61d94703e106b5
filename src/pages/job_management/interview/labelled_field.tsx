import { TextInput, type TextInputProps } from "@/widgets/velmora_text_field";

/** A text of a form under its label. */
export const LabelledField = ({ label, ...field }: TextInputProps & { label: string }) => (
  // biome-ignore lint/a11y/noLabelWithoutControl: the field is what TextInput draws
  <label className="flex h-88 flex-col justify-center gap-8 border-b border-ground">
    <span className="text-14 text-ink-soft">{label}</span>
    <TextInput {...field} className="w-full bg-transparent text-17" />
  </label>
);
