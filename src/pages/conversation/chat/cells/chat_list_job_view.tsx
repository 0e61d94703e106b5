/*
 * Draws the card about the job that a chat turns on, from the message's `customExtsModel` and from
 * what the chat's controller holds. The viewer's role, not the sender, chooses between `Post` and
 * `Talent`, so one message looks different on the two sides. Both fill the same `Card`, which is a
 * single button with a footer, and a tap leads on to the post or to the talent.
 */
import { Lock } from "lucide-react";
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { DictionaryEnum, nameOf } from "@/common/dictionary_controller";
import { idIn } from "@/core/json";
import { useLogic } from "@/core/navigator_hooks";
import { TownTime } from "@/core/town_time";
import { PostInfoModel } from "@/model/post_info_model";
import { AppNavigator } from "@/routes/app_navigator";
import { VelmoraUtils } from "@/texts/velmora_utils";
import { PostTag } from "@/widgets/posts/post_lines";
import { joined } from "@/widgets/posts/post_texts";
import { RedEnvelope } from "@/widgets/posts/red_envelope";
import { VelmoraImage } from "@/widgets/velmora_image";
import { ChatSendController } from "../chat_send_controller";
import { type CellProps, openTalent } from "./cell";

/** What the two talk about: the job seeker sees the post, the recruiter the talent. */
export const ChatListJobView = observer(({ message }: CellProps) => {
  const { isJobSeeker } = useLogic(ChatSendController);
  return isJobSeeker ? <Post message={message} /> : <Talent message={message} />;
});

interface CardProps {
  onTap: () => void;
  footer: ReactNode;
  children: ReactNode;
}

/**
 * A button may hold only phrasing content in HTML, so the children and the footer are built from
 * spans with `block` or `flex`, not from divs or paragraphs.
 */
const Card = ({ onTap, footer, children }: CardProps) => (
  <button
    type="button"
    className="mx-14 block rounded-12 bg-white px-14 pt-14 text-left presses-row"
    onClick={() => onTap()}
  >
    {children}
    <span className="mt-12 flex h-40 items-center border-t-[0.5px] border-ground text-11 text-ink-faint">{footer}</span>
  </button>
);

const Post = observer(({ message }: CellProps) => {
  const { argModel } = useLogic(ChatSendController);
  const job = message.customExtsModel;
  const open = () => {
    // Without a usable `jobId` the tap does nothing.
    const id = idIn(job.jobId);
    if (id) void AppNavigator.toPostDetail(new PostInfoModel({ id, belonger: argModel.targetUserId }));
  };
  // The picture on the card goes first and the partner's current one fills in; `Talent` does it
  // the other way round. `||` passes over an empty string as well as a missing one.
  const recruiter = (
    <>
      {VelmoraImage.userAvatar(job.jobRecruiterAvatar || argModel.targetAvatar, { width: 20, height: 20 })}
      <span className="min-w-0 flex-1 truncate px-6">{joined(job.jobRecruiterName, job.jobRecruiterJob)}</span>
      {message.address}
    </>
  );
  // Of the tags only the first three are shown, and with none the row is left without children, so
  // `empty:hidden` takes away its margin too.
  return (
    <Card onTap={open} footer={recruiter}>
      <span className="flex items-center gap-6">
        {job.jobTitleTag === "1" && (
          <span className="shrink-0 rounded-4 bg-linear-to-r from-brand to-[#FAA7A7] px-5 text-11 leading-18 text-white">
            兼职
          </span>
        )}
        <span className="truncate text-16 font-bold">{job.jobTitle}</span>
        {job.jobRedEnvelope === "1" && <RedEnvelope />}
        <span className="ml-auto shrink-0 pl-8 text-14 font-medium text-brand">{job.jobSalary}</span>
      </span>
      <span className="mt-6 block truncate text-12 text-ink-soft">
        {job.jobCompanyName} {nameOf(Number(job.jobCompanyFinancing ?? Number.NaN), DictionaryEnum.financing)}
      </span>
      <span className="mt-10 flex flex-wrap gap-6 empty:hidden">
        {job.jobTags?.slice(0, 3).map((tag) => (
          <PostTag key={tag}>{tag}</PostTag>
        ))}
      </span>
    </Card>
  );
});

const Talent = observer(({ message }: CellProps) => {
  // As long as `resume.value` is empty, the card goes without the age and the past jobs and shows
  // the rest from the message.
  const { argModel, resume } = useLogic(ChatSendController);
  const job = message.customExtsModel;
  // A missing work status becomes NaN, because `Number(null)` would give 0 and could pass for a
  // real entry; `Post` does the same with the financing. Facts that come out empty are filtered
  // away before joining, so no double spaces remain.
  const facts = [
    resume.value && VelmoraUtils.getUserAge(resume.value.birthday),
    VelmoraUtils.getTalentWorkExp(job.resumeWorkYear),
    VelmoraUtils.getWorkStatus(Number(job.resumeWorkStatus ?? Number.NaN)),
  ];
  // A missing title has to become an empty string, or the template would print the word
  // `undefined`.
  const about = `${new TownTime(message.msgTimestamp ?? 0).formatDay()} 沟通的职位-${job.jobTitle ?? ""}`;
  return (
    <Card onTap={() => openTalent(argModel)} footer={<span className="truncate">{about}</span>}>
      <span className="flex items-center gap-10">
        {VelmoraImage.userAvatar(argModel.targetAvatar || job.resumeAvatar, { width: 40, height: 40 })}
        <span className="min-w-0 flex-1">
          <span className="flex justify-between gap-8">
            <span className="truncate text-16 font-bold">{job.jobTitle}</span>
            <span className="shrink-0 text-14 font-medium text-brand">{job.jobSalary}</span>
          </span>
          <span className="mt-4 block truncate text-12 text-ink-soft">{facts.filter(Boolean).join(" ")}</span>
        </span>
      </span>
      {resume.value?.workExperienceList?.map((work) => (
        <span key={work.id} className="mt-8 flex items-center gap-6 text-12 text-ink-soft">
          <Lock className="size-12 shrink-0 text-ink-faint" strokeWidth={1.8} />
          <span className="truncate">{joined(work.corporationName, work.postName)}</span>
        </span>
      ))}
    </Card>
  );
});
