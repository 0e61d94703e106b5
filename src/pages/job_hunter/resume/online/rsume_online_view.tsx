/*
 * Shows the user's online resume as a column of parts, each leading to the place where it is
 * changed. The logic loads the resume and LoadedView holds the parts back until then; Sections
 * reads the resume from ResumeController and passes it down. Editors are opened through
 * AppNavigator, while the job status is chosen in a dialog run by the logic. During onboarding a
 * button below the parts leads on into the app.
 */
import { CircleQuestionMark } from "lucide-react";
import { observer } from "mobx-react-lite";
import { DictionaryEnum, nameOf } from "@/common/dictionary_controller";
import { ResumeController } from "@/controller/resume_controller";
import { find } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { AppNavigator } from "@/routes/app_navigator";
import { EditViewPageType } from "@/routes/page_modes";
import { VelmoraUtils } from "@/texts/velmora_utils";
import { IconButton } from "@/widgets/icon_button";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { ResumeTags } from "@/widgets/resume_parts";
import { Arrow, Row } from "@/widgets/row";
import { VelmoraBottomSheet } from "@/widgets/sheets/velmora_bottom_sheet";
import { VelmoraImage } from "@/widgets/velmora_image";
import { outlinedLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import { industriesOf, postOf, salaryOf } from "../../job_expect/expectation_texts";
import { jobStatus } from "../own_resume";
import { Educations, Projects, Works } from "./experiences";
import { RsumeOnlineLogic } from "./rsume_online_logic";
import { Add, Edit, type PartProps, Section, Text, TITLE } from "./section";

/**
 * With two expectations the add icon is still offered; with three, onTap is undefined and Section
 * leaves the icon out. Those already there can still be edited.
 */
const MOST_EXPECTATIONS = 3;

export const RsumeOnlinePage = observer(() => {
  const logic = useLogic(RsumeOnlineLogic);
  return (
    <Page title="我的在线简历" isGrey className="flex flex-col px-24 pb-24">
      {/* Not before it is there: an editor that begins with nothing would take away what is stored. */}
      <LoadedView of={logic.resume}>{() => <Sections />}</LoadedView>
      {logic.isOnboarding && (
        <VelmoraLongButton
          title="已完成简历,去找工作"
          {...outlinedLook}
          className="mt-24"
          onPressed={logic.jumpHome.run}
        />
      )}
    </Page>
  );
});

/**
 * Reads the resume that the controller keeps, not the value held by logic.resume, so a change made
 * there by an editor or the status dialog is drawn without waiting for another load. The check for
 * a missing resume is needed because the controller may hold none, whatever the state of
 * logic.resume.
 */
const Sections = observer(() => {
  const resume = find(ResumeController).resumeNoteModel;
  return (
    resume && (
      <div>
        <Person resume={resume} />
        <Strengths resume={resume} />
        <JobStatus />
        <Expectations resume={resume} />
        <Works resume={resume} />
        <Projects resume={resume} />
        <Educations resume={resume} />
        <Certificates resume={resume} />
      </div>
    )
  );
});

const Person = observer(({ resume: { nickName, avatar, startWorkDate, birthday, maxBackground } }: PartProps) => {
  // Facts that come out empty are filtered away before joining, so a missing one leaves no double
  // space: "a", "" and "c" become "a c".
  const facts = [
    VelmoraUtils.getUserWorkExp(startWorkDate),
    VelmoraUtils.getUserAge(birthday),
    nameOf(maxBackground, DictionaryEnum.education),
  ];
  // Two separate targets: the pencil opens the profile editor, the picture a sheet for the avatar.
  // The negative inset around the picture widens the area that can be tapped beyond its 44 pixels.
  return (
    <section className="flex items-center gap-16 border-b-[0.5px] border-line py-18">
      <div className="min-w-0 flex-1">
        <div className="flex items-center">
          <h2 className="truncate text-24 leading-34 font-semibold">{nickName}</h2>
          <IconButton
            label="修改个人信息"
            className="-my-10 -ml-8"
            onTap={() => void AppNavigator.toEditProfileInfoPage()}
          >
            <Edit />
          </IconButton>
        </div>
        <p className="mt-4 text-ink-soft">{facts.filter(Boolean).join(" ")}</p>
      </div>
      <button
        type="button"
        aria-label="修改头像"
        className="relative flex before:absolute before:-inset-8"
        onClick={() => void VelmoraBottomSheet.showEditAvatar()}
      >
        {VelmoraImage.userAvatar(avatar, { width: 44, height: 44 })}
      </button>
    </section>
  );
});

/**
 * The editor is handed the present text to start from. Since there is one text and not a list, the
 * icon is a pencil and its spoken label says "修改" instead of the default "添加".
 */
const Strengths = ({ resume: { personalStrength } }: PartProps) => (
  <Section
    title="个人优势"
    icon={<Edit />}
    action="修改"
    onTap={() => AppNavigator.toEditViewPage(EditViewPageType.MY_ADVANTAGE, personalStrength)}
  >
    {personalStrength && <Text lines="line-clamp-3">{personalStrength}</Text>}
  </Section>
);

/**
 * Takes no resume, because jobStatus reads the controllers itself. As an observer the row follows
 * them, and shows a newly chosen status without its parent being drawn again.
 */
const JobStatus = observer(() => {
  const { showJobWantedDialog } = useLogic(RsumeOnlineLogic);
  return (
    <Row onTap={showJobWantedDialog.run} className="py-18">
      <span className={`flex-1 ${TITLE}`}>求职状态</span>
      <span className="mr-8 text-13">{jobStatus().name}</span>
      <Arrow className="text-ink-soft" />
    </Row>
  );
});

const Expectations = observer(({ resume: { jobExpectationList } }: PartProps) => {
  const { jumpJobExpTips } = useLogic(RsumeOnlineLogic);
  // A resume without a list counts as having no expectations, so the length check below still
  // works and the add icon is offered.
  const expectations = jobExpectationList ?? [];
  return (
    <Section
      title="求职期望"
      help={
        <IconButton label="求职期望说明" className="-my-10 -ml-8" onTap={jumpJobExpTips}>
          <CircleQuestionMark className="size-16 text-brand" strokeWidth={1.6} />
        </IconButton>
      }
      onTap={expectations.length < MOST_EXPECTATIONS ? AppNavigator.toAddJobExp : undefined}
    >
      {expectations.map((expectation) => (
        <Row
          key={expectation.id}
          onTap={() => void AppNavigator.toEditJobExp(expectation)}
          line=""
          className="gap-12 py-10 last:-mb-8"
        >
          <span className="min-w-0 flex-1">
            <span className="block truncate text-15 font-semibold">{`${postOf(expectation)} ${salaryOf(expectation)}`}</span>
            <span className="mt-4 block truncate text-13 text-ink-soft">
              {`${expectation.jobCityName ?? ""} ${industriesOf(expectation)}`}
            </span>
          </span>
          <Arrow className="text-ink-soft" />
        </Row>
      ))}
    </Section>
  );
});

/** One button: what can be chosen is a list of them all. */
const Certificates = ({ resume: { certificate } }: PartProps) => (
  <Row onTap={() => void AppNavigator.toCertificationListPage(certificate)} className="py-18">
    <span className="min-w-0 flex-1">
      <span className="flex items-center justify-between">
        <span className={TITLE}>资格证书</span>
        <Add />
      </span>
      <ResumeTags of={certificate} />
    </span>
  </Row>
);

/**
 * The page, JobStatus and Expectations ask for RsumeOnlineLogic through useLogic, so the page has
 * to be opened together with that logic.
 */
export const RsumeOnlineBinding = binding(RsumeOnlinePage, RsumeOnlineLogic);
