import type { ReactNode } from "react";
import type { DefaultModel } from "@/model/default_model";
import type { ExperienceList } from "@/model/resume_note_model";
import type { ApiResponse } from "@/net/api_response";
import { AppNavigator } from "@/routes/app_navigator";
import { type EditShortTextPageType, EditViewPageType } from "@/routes/page_modes";

/** Stands in a period's end while it lasts. */
export const UP_NOW = "至今";

/** What the work, the projects and the education of a resume have in common. */
export interface Entry {
  id: number | null;
  with(changes: object): this;
}

/** What differs between them. */
export interface ExperienceKind<T extends Entry> {
  name: string;
  blank: T;
  rows: readonly ExperienceRow<T>[];
  /** Where the resume has them. */
  list: ExperienceList;
  save(entry: T): Promise<ApiResponse>;
  remove(id: number): Promise<ApiResponse>;
}

/** The rows stand in the order in which they are checked. */
export type ExperienceRow<T> = FieldRow<T> | PeriodRow<T> | SwitchRow<T>;

export interface FieldRow<T> {
  title: string;
  hint: string;
  /** Null while there is nothing. */
  value(entry: T): string | null;
  /**
   * Lets the user change it; null when nothing changes. `onWritten` gets a long text while it is being written, and null while it
   * wouldn't do.
   */
  edit(entry: T, onWritten: (changes: object | null) => void): Promise<Partial<T> | null>;
  /** Says that there has to be something. */
  missing?: string;
  /** The value is several, joined by ",". */
  isList?: boolean;
}

/** From one month to another, written "yyyy-MM". */
export interface PeriodRow<T> {
  title: string;
  endHint: string;
  /** May last until now. */
  isOpen?: boolean;
  period(entry: T): [start: string | null, end: string | null];
  take(start: string | null, end: string | null): Partial<T>;
}

export interface SwitchRow<T> {
  title: string;
  isOn(entry: T): boolean;
  turn(isOn: boolean): Partial<T>;
  /** Stands below while it is on. */
  More?(props: MoreProps<T>): ReactNode;
}

export interface MoreProps<T> {
  entry: T;
  change(changes: Partial<T>): void;
}

type Texts<K extends string> = { [key in K]: string | null };

interface TextRow<K> extends Pick<FieldRow<unknown>, "title" | "hint" | "missing"> {
  key: K;
  editor: EditViewPageType | EditShortTextPageType;
  /** What goes with another text: one out of the suggestions, or null for one that was typed. */
  take?(chosen: DefaultModel | null): object;
}

const isLong = (editor: string): editor is EditViewPageType => editor in EditViewPageType;

/** A text that has an editor of its own. */
export const textRow = <K extends string, T extends Texts<K>>({
  key,
  editor,
  take,
  ...row
}: TextRow<K>): FieldRow<T> => ({
  ...row,
  value: (entry) => entry[key]?.trim() || null,
  async edit(entry, onWritten) {
    const text = isLong(editor)
      ? await AppNavigator.toEditViewPage(editor, entry[key], (text) =>
          onWritten(text === null ? null : { [key]: text }),
        )
      : await AppNavigator.toEditShortViewPage(editor, entry[key]);
    if (text === null || text === entry[key]) return null;
    const [name, chosen] = typeof text === "string" ? [text, null] : [text.name, text];
    return { [key]: name, ...take?.(chosen) } as Partial<T>;
  },
});
