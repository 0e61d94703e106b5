/*
 * Draws the jobs, projects and schools of the online resume. Works, Projects and Educations each
 * take one list from the resume and wrap it in a Section, whose icon opens the editor with null
 * and the ADD mode. The records become Entry rows, and a tap on one opens the same editor with
 * that record. Nothing is kept or saved here, and a missing list leaves just the title and the
 * icon.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { DictionaryEnum, nameOf } from "@/common/dictionary_controller";
import { AppNavigator } from "@/routes/app_navigator";
import { EditEducateExperienceType, EditProjectExceptionType, EditWorkExceptionType } from "@/routes/page_modes";
import { endOf, periodOf, ResumeTags } from "@/widgets/resume_parts";
import { Arrow, Row } from "@/widgets/row";
import { type PartProps, Section, Text } from "./section";

interface EntryProps {
  title: string | null;
  period: string;
  subtitle: string;
  onTap: () => unknown;
  children: ReactNode;
}

/**
 * What onTap returns is dropped, so a row does not wait for its editor to close.
 */
const Entry = ({ title, period, subtitle, onTap, children }: EntryProps) => (
  <Row onTap={() => void onTap()} line="" className="py-12 last:-mb-10">
    <span className="min-w-0 flex-1">
      <span className="flex items-center gap-8">
        <span className="line-clamp-2 flex-1 text-14 font-semibold">{title}</span>
        <span className="shrink-0 text-12 text-ink-soft">{period}</span>
        <Arrow className="text-ink-soft" />
      </span>
      <span className="mt-4 block text-13 text-ink-soft">{subtitle}</span>
      {children}
    </span>
  </Row>
);

/**
 * The end goes through endOf, which gets the whole record and not just an end date. A missing post
 * or department becomes an empty string, so "null" is never printed.
 */
export const Works = ({ resume: { workExperienceList } }: PartProps) => (
  <Section title="工作经历" onTap={() => AppNavigator.toEditWorkExpPage(null, EditWorkExceptionType.ADD)}>
    {workExperienceList?.map((work) => (
      <Entry
        key={work.id}
        title={work.corporationName}
        period={periodOf(work.thenStartTime, endOf(work))}
        subtitle={`${work.postName ?? ""} ${work.department ?? ""}`}
        onTap={() => AppNavigator.toEditWorkExpPage(work)}
      >
        <Text lines="line-clamp-2">{`内容：${work.wokeDetails ?? ""}`}</Text>
        <ResumeTags of={work.tag} />
      </Entry>
    ))}
  </Section>
);

/**
 * Unlike a job, a project hands its start and end to periodOf as they stand.
 */
export const Projects = ({ resume: { projectExperienceList } }: PartProps) => (
  <Section title="项目经历" onTap={() => AppNavigator.toEditProjectExpPage(null, EditProjectExceptionType.ADD)}>
    {projectExperienceList?.map((project) => (
      <Entry
        key={project.id}
        title={project.name}
        period={periodOf(project.startTime, project.endTime)}
        subtitle={project.role ?? ""}
        onTap={() => AppNavigator.toEditProjectExpPage(project)}
      >
        <Text lines="line-clamp-3">{`内容：${project.details ?? ""}`}</Text>
      </Entry>
    ))}
  </Section>
);

/**
 * An observer, so that observable state read while drawing, also inside nameOf, is followed. A
 * school without a description gets no text line, whereas jobs and projects show their "内容：" label
 * even with nothing after it.
 */
export const Educations = observer(({ resume: { educationExperienceList } }: PartProps) => (
  <Section title="教育经历" onTap={() => AppNavigator.toEditEducateExpPage(null, EditEducateExperienceType.ADD)}>
    {educationExperienceList?.map((education) => (
      <Entry
        key={education.id}
        title={education.schoolName}
        period={periodOf(education.schoolStartTime, education.schoolEndTime)}
        subtitle={`${education.specialty ?? ""} ${nameOf(education.background, DictionaryEnum.education)}`}
        onTap={() => AppNavigator.toEditEducateExpPage(education)}
      >
        {education.schoolExperience && <Text lines="line-clamp-2">{education.schoolExperience}</Text>}
      </Entry>
    ))}
  </Section>
));
