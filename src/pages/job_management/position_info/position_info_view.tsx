/*
 * Draws a talent's resume for a recruiter, with the actions that can be taken on it. While the
 * resume loads, the head and the job expectation can already be drawn from what the list told; the
 * whole resume then takes their place, and the report menu and the bottom bar appear with it. The
 * resume file has a loading state of its own, because it comes from contact and not from the
 * resume. The components take the same logic through useLogic, so a change there, such as a paid
 * chat, reaches the name, picture and buttons together.
 */
import { X } from "lucide-react";
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { asset } from "@/assets";
import { DictionaryEnum, itemsOf, nameOf } from "@/common/dictionary_controller";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { JobExpectationModel } from "@/model/job_expectation_model";
import type { ListByScoreModelList as Talent } from "@/model/recruit_talent/list_by_score_model";
import { ResumeNoteModel } from "@/model/resume_note_model";
import { VelmoraUtils } from "@/texts/velmora_utils";
import { BarIcon, BottomBar } from "@/widgets/bottom_bar";
import { CustomPopupMenu } from "@/widgets/custom_pop_up_menu";
import { PartHeading } from "@/widgets/heading";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { maskedName, PositionInfoLogic } from "./position_info_logic";
import { Certificates, Educations, LongText, type PartProps, Projects, Works } from "./resume_sections";

/**
 * Padding and dividing lines go to the direct children, so a part that renders null leaves neither
 * a gap nor a line. Wrapping several parts in one element would lose the lines between them.
 */
const SECTIONS = "divide-y-[0.5px] divide-line px-24 pb-12 *:py-20";

export const PositionInfoPage = observer(() => {
  // report can be taken off the logic because its methods are bound to it by autoBind.
  const { resume, known, report } = useLogic(PositionInfoLogic);
  const more = <CustomPopupMenu items={[{ icon: "assets/images/report.svg", title: "举报", onTap: report }]} />;
  return (
    <Page
      title="简历详情"
      appBar={{ actions: resume.value && more }}
      footer={resume.value && <Actions />}
      className="flex flex-col"
    >
      <LoadedView of={resume} known={known && <Known talent={known} />}>
        {(resume) => (
          <div className={SECTIONS}>
            <Head of={resume} />
            <Expectation wish={resume.jobExpectationList?.[0]} />
            <Strengths resume={resume} />
            <Works resume={resume} />
            <Projects resume={resume} />
            <Educations resume={resume} />
            <Certificates resume={resume} />
          </div>
        )}
      </LoadedView>
    </Page>
  );
});

/** Until the resume has come. */
const Known = ({ talent }: { talent: Talent }) => (
  <div className={SECTIONS}>
    <Head of={talent} />
    <Expectation wish={talent.jobExpectation} />
  </div>
);

/**
 * Serves both the list's entry and the whole resume, so the head keeps its place when one replaces
 * the other.
 */
const Head = observer(({ of }: { of: ResumeNoteModel | Talent }) => {
  const { isMasked } = useLogic(PositionInfoLogic);
  const { nickName, avatar, activation, birthday, startWorkDate, maxBackground, jobWantedStatus } = of;
  // Goes by class, not by fields: a plain object with the same content would be treated as a list
  // entry.
  const isWhole = of instanceof ResumeNoteModel; // a list may know less
  // A missing birthday drops the age for a list entry, but is still passed to getUserAge for a
  // whole resume. Facts that come out empty are filtered out below, so they leave no lone icon.
  const facts = [
    ...(birthday || isWhole ? [VelmoraUtils.getUserAge(birthday)] : []),
    VelmoraUtils.getTalentWorkExp(startWorkDate),
    maxBackground === null ? "未知" : nameOf(maxBackground, DictionaryEnum.education),
  ];
  // Name and picture hang on the same isMasked, so neither gives the talent away before the other.
  // The status line keeps its height but stays empty until the dictionary has items; otherwise the
  // fallback "离职-随时到岗" would show for statuses whose names have merely not arrived. The fallback
  // is for a status that the filled dictionary cannot name.
  return (
    <section className="pt-12!">
      <div className="flex items-center gap-16">
        <div className="min-w-0 flex-1">
          <h2 className="truncate text-24 leading-34 font-semibold">{isMasked ? maskedName(of) : nickName}</h2>
          <p className="mt-2 min-h-17 text-12 text-ink-faint">{activation ?? (isWhole && "刚刚在线")}</p>
        </div>
        {VelmoraImage.userAvatar(avatar, { width: 60, height: 60, isFiltered: isMasked })}
      </div>
      {/* Who hides their resume doesn't tell it. */}
      {jobWantedStatus !== null && (
        <p className="mt-16 min-h-20 text-14">
          {itemsOf(DictionaryEnum.currentJobStatus).length > 0 &&
            (nameOf(jobWantedStatus, DictionaryEnum.currentJobStatus) || "离职-随时到岗")}
        </p>
      )}
      <p className="mt-8 flex gap-20 text-13 text-ink-soft">
        {facts.filter(Boolean).map((fact, at) => (
          <span key={at} className="flex items-center gap-6">
            <VelmoraImage source="assets/image_recruit/icon_work_experience.svg" width={12} height={11} />
            {fact}
          </span>
        ))}
      </p>
    </section>
  );
});

/**
 * The wish is undefined when the resume's list is empty or absent; the whole section is then left
 * out.
 */
const Expectation = ({ wish }: { wish: JobExpectationModel | null | undefined }) => {
  if (!wish) return null;
  return (
    <section>
      <div className="flex items-center justify-between gap-12">
        <PartHeading>求职期望</PartHeading>
        <span className="text-16 font-medium text-brand">
          {VelmoraUtils.getExpSalaryString(wish.maximumMoney, wish.lowestMoney, null)}
        </span>
      </div>
      <p className="mt-8 flex gap-12 text-14 text-ink-soft">
        <span className="truncate">{wish.postName}</span>
        <span className="shrink-0">{wish.jobCityName}</span>
      </p>
    </section>
  );
};

/**
 * The section stays even without a text, as it also holds the resume file. The grey box hides
 * itself through empty:hidden once ResumeFile renders nothing, for instance after the missing-file
 * row was closed; any wrapper put around ResumeFile would keep an empty box on screen.
 */
const Strengths = observer(({ resume: { personalStrength } }: PartProps) => (
  <section>
    <PartHeading>个人优势</PartHeading>
    {personalStrength && <LongText>{personalStrength}</LongText>}
    <div className="mt-14 flex min-h-48 items-center rounded-8 bg-ground text-13 empty:hidden">
      <ResumeFile />
    </div>
  </section>
));

/**
 * Depends on contact alone, so a failure there leaves the rest of the resume readable.
 */
const ResumeFile = observer(() => {
  const logic = useLogic(PositionInfoLogic);
  return (
    <LoadedView of={logic.contact} isPart>
      {({ file, canViewResume }) => {
        // A file may be listed before the recruiter has received it. The button calls
        // tapResumeFile either way, which opens the file or starts the chat by the same
        // canViewResume that chooses the label.
        if (file) {
          // Looks at the ending in any case: "a.PDF" gives pdf, "a.pdf.zip" gives doc. A missing
          // name and every other kind of file also get the doc icon.
          const type = /(^|\.)pdf$/i.test(file.fileName ?? "") ? "pdf" : "doc";
          return (
            <FileBar>
              <VelmoraImage source={`assets/chat/chat_resume_${type}.svg`} width={24} height={24} />
              <span className="min-w-0 flex-1 truncate">{file.fileName}</span>
              <button
                type="button"
                className="relative h-26 shrink-0 rounded-13 border-[0.5px] border-brand px-12 text-12 text-brand before:absolute before:-inset-11"
                onClick={logic.tapResumeFile}
              >
                {canViewResume ? "点击查看" : "沟通获取"}
              </button>
            </FileBar>
          );
        }
        // Closing this row is remembered in the logic only, so it returns when the window is
        // opened anew. The before: insets widen the area that takes a tap beyond the small icon
        // and text.
        return (
          logic.showNoResumeButton && (
            <FileBar>
              <button
                type="button"
                aria-label="关闭"
                className="relative shrink-0 text-ink-faint before:absolute before:-inset-14"
                onClick={logic.hideNoResume}
              >
                <X className="size-16" strokeWidth={1.6} />
              </button>
              <span className="min-w-0 flex-1 truncate">牛人暂未添加简历</span>
              <button
                type="button"
                className="relative shrink-0 text-brand before:absolute before:-inset-14"
                onClick={() => void logic.toChatDetails.run()}
              >
                询问他
              </button>
            </FileBar>
          )
        );
      }}
    </LoadedView>
  );
});

/**
 * Shared by the row with a file and the row without one; left out in print, where its buttons are
 * of no use.
 */
const FileBar = ({ children }: { children: ReactNode }) => (
  <div className="flex min-w-0 flex-1 items-center gap-10 px-12 print:hidden">{children}</div>
);

const Actions = observer(() => {
  const logic = useLogic(PositionInfoLogic);
  // collected already includes a tap whose answer is pending, so the star turns at once and turns
  // back if the request fails.
  const { collected, inappropriate, isFirstChat } = logic;
  // The chat button's wording follows isFirstChat and not isMasked, so it also says "立即沟通" for an
  // unmasked talent whom the recruiter hasn't talked with. It gets run itself, which therefore has
  // to work detached from its task.
  return (
    <BottomBar className="gap-32">
      <BarIcon title="不合适" isPressed={inappropriate === 1} onTap={() => void logic.setInappropriate()}>
        <VelmoraImage
          source="assets/image_recruit/icon_talent_improper.svg"
          color={inappropriate === 1 ? "var(--color-brand)" : "var(--color-ink-soft)"}
          width={22}
          height={21}
        />
      </BarIcon>
      <BarIcon title="收藏" isPressed={collected === 1} onTap={() => void logic.setCollection.run()}>
        <img
          src={asset(`assets/images/${collected === 1 ? "collectioned" : "collection"}.png`)}
          alt=""
          className="h-21 w-22"
        />
      </BarIcon>
      <VelmoraLongButton
        title={isFirstChat ? "立即沟通" : "继续沟通"}
        height={44}
        className="min-w-0 flex-1"
        onPressed={logic.toChatDetails.run}
      />
    </BottomBar>
  );
});

/**
 * position_info_binding.ts exports the same name, built with the layer module's binding; this one
 * uses the binding that comes with useLogic.
 */
export const PositionInfoBinding = binding(PositionInfoPage, PositionInfoLogic);
