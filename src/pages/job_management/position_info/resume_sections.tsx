/*
 * Lays out the longer parts of a resume: work, projects, education and certificates. The first
 * three hand their list to Entries, which draws the heading and the timeline and calls back for
 * each entry; Entry then sets title, period and subtitle above the texts. Long texts are folded,
 * and a part without entries disappears together with its heading.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { DictionaryEnum, nameOf } from "@/common/dictionary_controller";
import type { ResumeNoteModel } from "@/model/resume_note_model";
import { FoldedText } from "@/widgets/folded_text";
import { PartHeading } from "@/widgets/heading";
import { endOf, periodOf, ResumeTags } from "@/widgets/resume_parts";

// What a talent has done and learned, as a recruiter reads it.

export interface PartProps {
  resume: ResumeNoteModel;
}

/** What fills half a screen waits to be asked for: a text may be hundreds of short lines. */
export const LongText = ({ lines = 15, children }: { lines?: number; children: string }) => (
  <div className="mt-10 text-14 text-ink-soft select-text">
    <FoldedText text={children} lines={lines} />
  </div>
);

/**
 * The details line appears even when empty, as a bare "内容：", while the performance line needs a
 * text. The end of the period goes through endOf here, whereas projects pass their endTime as it
 * is.
 */
export const Works = ({ resume: { workExperienceList } }: PartProps) => (
  <Entries title="工作经历" of={workExperienceList}>
    {(work) => (
      <Entry title={work.corporationName} from={work.thenStartTime} to={endOf(work)} subtitle={work.postName}>
        <LongText>{`内容：${work.wokeDetails ?? ""}`}</LongText>
        {work.wokePerformance && <LongText>{`业绩：${work.wokePerformance}`}</LongText>}
        <ResumeTags of={work.tag} />
      </Entry>
    )}
  </Entries>
);

/**
 * Details fold after 3 lines instead of the usual 15, so that several projects fit on a screen;
 * the performance text keeps the 15.
 */
export const Projects = ({ resume: { projectExperienceList } }: PartProps) => (
  <Entries title="项目经历" of={projectExperienceList}>
    {({ name, startTime, endTime, role, details, performance }) => (
      <Entry title={name} from={startTime} to={endTime} subtitle={role}>
        <LongText lines={3}>{`内容：${details ?? ""}`}</LongText>
        {performance && <LongText>{`业绩：${performance}`}</LongText>}
      </Entry>
    )}
  </Entries>
);

/**
 * An observer because nameOf reads the dictionary while rendering, so the degree's name can appear
 * once the dictionary is filled.
 */
export const Educations = observer(({ resume: { educationExperienceList } }: PartProps) => (
  <Entries title="教育经历" of={educationExperienceList}>
    {({ schoolName, schoolStartTime, schoolEndTime, specialty, background, schoolExperience }) => (
      <Entry
        title={schoolName}
        from={schoolStartTime}
        to={schoolEndTime}
        subtitle={`${specialty ?? ""} ${nameOf(background, DictionaryEnum.education)}`}
      >
        {schoolExperience && <LongText>{schoolExperience}</LongText>}
      </Entry>
    )}
  </Entries>
));

export const Certificates = ({ resume: { certificate } }: PartProps) =>
  certificate && (
    <section>
      <PartHeading>资格证书</PartHeading>
      <ResumeTags of={certificate} />
    </section>
  );

interface EntriesProps<T> {
  title: string;
  of: readonly T[] | null;
  children: (entry: T) => ReactNode;
}

/**
 * Null and empty lists both render nothing; comparing the length gives false, where a bare 0 would
 * be printed by React. Entries without an id take their position as key. The connecting line is
 * left out after the last entry, so three entries have three dots and two lines.
 */
const Entries = <T extends { id: number | null }>({ title, of, children }: EntriesProps<T>) =>
  of &&
  of.length > 0 && (
    <section>
      <PartHeading>{title}</PartHeading>
      <ul>
        {of.map((entry, at) => (
          <li key={entry.id ?? at} className="relative mt-12 pl-16 not-first:mt-20">
            <span className="absolute top-7 left-0 size-7 rounded-full border-2 border-brand/60" />
            {at < of.length - 1 && <span className="absolute top-18 -bottom-14 left-3 w-1 bg-line" />}
            {children(entry)}
          </li>
        ))}
      </ul>
    </section>
  );

interface EntryProps {
  title: string | null;
  /** Months, as "2022-09". */
  from: string | null;
  to: string | null;
  subtitle: string | null;
  children: ReactNode;
}

const Entry = ({ title, from, to, subtitle, children }: EntryProps) => (
  <>
    <div className="flex items-baseline justify-between gap-12">
      <h4 className="truncate text-15 font-medium">{title}</h4>
      <span className="shrink-0 text-12 text-ink-faint">{periodOf(from, to)}</span>
    </div>
    <p className="mt-4 text-13">{subtitle}</p>
    {children}
  </>
);
