import { InfoRow } from "@/widgets/info_row";
import { TextInput, type TextInputProps } from "@/widgets/velmora_text_field";

/** A row in which something has to be typed. */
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

/** What there is to know before a step is sent. */
export const Notes = ({ title = "注意事项：", lines }: { title?: string; lines: readonly string[] }) => (
  <section className="px-24 py-24 text-12 leading-20 text-ink-faint">
    <h2 className="mb-4 font-semibold text-ink-soft">{title}</h2>
    {lines.map((line, index) => (
      <p key={line} className="pl-12 -indent-12">
        {index + 1}.{line}
      </p>
    ))}
  </section>
);
