/*
 * Draws the edit page for whichever kind of experience the logic has picked. A row is drawn by its
 * shape: one with an edit function becomes a tappable field, one with a period becomes two month
 * buttons, and the rest become switches that may unfold more beneath them. Rows are handed their
 * description alone and take the entry from the logic, so a change there redraws them.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { binding, useLogic } from "@/core/navigator_hooks";
import { Page } from "@/widgets/page";
import { ResumeTags } from "@/widgets/resume_parts";
import { Arrow, Row } from "@/widgets/row";
import { SwitchRow } from "@/widgets/switch_row";
import { VelmoraLongButton, whiteLook } from "@/widgets/velmora_long_button";
import type { Entry, ExperienceRow, FieldRow, PeriodRow } from "./experience_kind";
import { ExperienceLogic } from "./experience_logic";

/**
 * Deleting is offered just for an entry that already exists; a new one has nothing to remove.
 */
export const ExperiencePage = observer(() => {
  const { kind, isNew, saveData, delete: remove } = useLogic(ExperienceLogic);
  return (
    <Page
      title={`${isNew ? "添加" : "编辑"}${kind.name}`}
      className="px-24 *:border-b *:border-ground"
      footer={
        <>
          {!isNew && (
            <VelmoraLongButton
              title="删除"
              {...whiteLook}
              border="0.5px solid var(--color-ink-faint)"
              className="max-w-100"
              onPressed={remove}
            />
          )}
          <VelmoraLongButton title="保存" onPressed={saveData} />
        </>
      }
    >
      {kind.rows.map((row) => (
        <RowOf key={row.title} row={row} />
      ))}
    </Page>
  );
});

/**
 * The kinds of row are told apart by the keys they have, so a switch row must carry neither edit
 * nor period, or it would be drawn as something else.
 */
const RowOf = observer(({ row }: { row: ExperienceRow<Entry> }) => {
  const { entry, change } = useLogic(ExperienceLogic);
  if ("edit" in row) return <Field row={row} />;
  if ("period" in row) return <Period row={row} />;
  const isOn = row.isOn(entry);
  return (
    <>
      <SwitchRow title={row.title} isOn={isOn} onSwitch={() => change(row.turn(!isOn))} />
      {isOn && row.More && <row.More entry={entry} change={change} />}
    </>
  );
});

/** What a row is about stands small over what it holds. */
const Titled = ({ title, onTap, children }: { title: string; onTap?: () => void; children: ReactNode }) => (
  <Row onTap={onTap} line="" className="min-h-68 gap-10 py-12 text-16">
    <span className="min-w-0 flex-1">
      <span className="mb-5 block text-13 text-ink-faint">{title}</span>
      {children}
    </span>
    {onTap && <Arrow />}
  </Row>
);

const MISSING = "text-[#C8C8C8]";

const Field = observer(({ row }: { row: FieldRow<Entry> }) => {
  const { entry, edit } = useLogic(ExperienceLogic);
  // Null means unset and shows the grey hint. An empty text counts as a value: it gets a no-break
  // space, which keeps the line from collapsing.
  const value = row.value(entry);
  return (
    <Titled title={row.title} onTap={() => edit(row)}>
      {row.isList && value !== null ? (
        <ResumeTags of={value} className="pt-2" />
      ) : (
        <span className={`block truncate ${value === null ? MISSING : ""}`}>{(value ?? row.hint) || "\u00a0"}</span>
      )}
    </Titled>
  );
});

/**
 * Titled gets no onTap here, so the row has no arrow and the two months react separately.
 */
const Period = observer(({ row }: { row: PeriodRow<Entry> }) => {
  const { entry, onTapStartTime, onTapEndTime } = useLogic(ExperienceLogic);
  const [start, end] = row.period(entry);
  // The before layer reaches past the text on all sides, which makes the small button easier to
  // hit. An empty month shows the hint, just as null does.
  const month = (value: string | null, hint: string, onTap: (row: PeriodRow<Entry>) => void) => (
    <button
      type="button"
      className={`relative before:absolute before:-inset-x-8 before:-inset-y-12 ${value ? "" : MISSING}`}
      onClick={() => onTap(row)}
    >
      {value || hint}
    </button>
  );
  // The dash stays grey until at least one month is set; each button greys itself.
  return (
    <Titled title={row.title}>
      <span className={`flex gap-16 ${start || end ? "" : MISSING}`}>
        {month(start, "选择开始时间", onTapStartTime)}-{month(end, row.endHint, onTapEndTime)}
      </span>
    </Titled>
  );
});

/**
 * The three bindings are alike; what differs is the page name, from which the logic finds its
 * kind.
 */
export const EditEducateExperienceBinding = binding(ExperiencePage, ExperienceLogic);

export const EditProjectExceptionBinding = binding(ExperiencePage, ExperienceLogic);

export const EditWorkExceptionBinding = binding(ExperiencePage, ExperienceLogic);
