/*
 * Draws the red envelope page: the sums on top and below them one list of interview cards for each
 * tab. The components fetch the same RedEnvelopeLogic through useLogic, so sums, lists and the
 * phone's place have one source. A card derives its badge, times and sign-in button from its
 * envelope alone, except that the button also needs the phone's place. A tap on that button runs
 * one of the logic's two tasks, and the observers redraw when the logic's state changes.
 */
import { ChevronRight, Info } from "lucide-react";
import { observer } from "mobx-react-lite";
import { asset } from "@/assets";
import { navigator } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { TownTime } from "@/core/town_time";
import type { JobRedEnvelopeModelPostInfoListRecords as Envelope } from "@/model/interview/recruiter_interview_manage_model";
import { PostInfoModel } from "@/model/post_info_model";
import { AppNavigator } from "@/routes/app_navigator";
import { SignIn } from "@/shared/codes";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { canSignInBy, signInOpens } from "@/widgets/interviews/interview_texts";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { CompanyLine, PostTag, RecruiterLine } from "@/widgets/posts/post_lines";
import { cityOf, salaryOf, tagsOf } from "@/widgets/posts/post_texts";
import { RedEnvelope } from "@/widgets/posts/red_envelope";
import { SystemColor, SystemStateBar } from "@/widgets/system_state_bar";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { RedEnvelopeLogic, TABS } from "./red_envelope_logic";

/**
 * Titles and lists are matched by position: the logic builds its lists from TABS, so list 2
 * belongs to the title "待确认". The page itself does not scroll, which leaves the scrolling to the
 * lists and keeps the sums in view.
 */
export const RedEnvelopePage = observer(() => {
  const { lists } = useLogic(RedEnvelopeLogic);
  return (
    <SystemStateBar color={SystemColor.white}>
      <Page
        title="求职红包"
        appBar={{ titleColor: "white", backColor: "white", bgColor: "transparent" }}
        background={`var(--color-ground) url("${asset("assets/images/red_envelope_bg.png")}") top / 100% no-repeat`}
        scrolls={false}
      >
        <Amount />
        <div className="mt-16 flex min-h-0 flex-1 flex-col rounded-t-16 bg-ground">
          <Tabs>
            <TabRow titles={TABS} look="red" fontSize={14} className="px-4" />
            <TabPages swipes>
              {lists.map((list, tab) => (
                <PagedListView key={TABS[tab]} list={list} isLive className="px-12 pb-12">
                  {(envelope) => <EnvelopeCard envelope={envelope} />}
                </PagedListView>
              ))}
            </TabPages>
          </Tabs>
        </div>
      </Page>
    </SystemStateBar>
  );
});

/**
 * The sheet's code is loaded at the first tap, not with the page.
 */
const showRules = () =>
  navigator.openSheet(
    import("./red_envelope_about_sheet").then(({ RedEnvelopeAboutSheet }) => <RedEnvelopeAboutSheet />),
  );

/**
 * The line for the sum keeps its height while amount is null, so nothing below jumps when the
 * first reply comes. The ".00" is fixed text: 128 reads ¥128.00, which fits whole yuan only. With
 * 20 coming, the line below says "20元待到账", or offers the way to the account settings if WeChat has
 * yet to be bound. With 0 coming it shows neither, as needsWechat then is false too.
 */
const Amount = observer(() => {
  const { amount, coming, needsWechat } = useLogic(RedEnvelopeLogic);
  return (
    <header className="px-24 pt-10 text-white">
      <p className="h-52 font-digits text-20 leading-44 font-bold">
        {amount !== null && (
          <>
            ¥<span className="ml-2 text-40">{amount}.</span>00
          </>
        )}
      </p>
      <div className="flex items-center gap-14 text-13 leading-20">
        <button
          type="button"
          className="relative flex items-center gap-6 before:absolute before:-inset-12 before:right-0"
          onClick={() => void showRules()}
        >
          累积到账金额
          <Info className="size-14" aria-label="说明" />
        </button>
        {coming > 0 && !needsWechat && <span>{coming}元待到账</span>}
        {needsWechat && (
          <button
            type="button"
            className="relative flex items-center before:absolute before:-inset-12 before:left-0"
            onClick={() => navigator.open("/jobhunter/me/setting/account_safe")}
          >
            {coming}元待绑定微信
            <ChevronRight className="size-14" />
          </button>
        )}
      </div>
    </header>
  );
});

interface EnvelopeProps {
  envelope: Envelope;
}

/**
 * The envelope is wrapped as a post so that the shared post widgets can draw it. The title's press
 * layer lies at z-1; the sign-in button lies at z-2 so that it gets its own taps.
 */
const EnvelopeCard = observer(({ envelope }: EnvelopeProps) => {
  const post = new PostInfoModel(envelope);
  return (
    <article className="relative mb-10 rounded-12 bg-white px-14 pt-14">
      <div className="flex h-25 items-center gap-6">
        <button
          type="button"
          className="min-w-0 truncate text-left text-16 font-semibold presses-card before:z-1 before:rounded-12"
          onClick={() => void AppNavigator.toPostDetail(post)}
        >
          {post.title || "岗位标题"}
        </button>
        <RedEnvelope />
        <Status envelope={envelope} />
        <span className="ml-auto shrink-0 pl-4 text-15 font-medium text-brand">{salaryOf(post)}</span>
      </div>
      <CompanyLine post={post} className="mt-5 h-18 text-ink-soft" />
      <div className="mt-10 flex min-h-20 flex-wrap gap-6">
        {tagsOf(post, 5).map((tag) => (
          <PostTag key={tag}>{tag}</PostTag>
        ))}
      </div>
      <RecruiterLine post={post} className="mt-12">
        {cityOf(post)}
      </RecruiterLine>
      <footer className="mt-10 flex h-44 items-center justify-between border-t border-line text-12 text-ink-faint">
        <Times envelope={envelope} />
        {envelope.signStatus === SignIn.open && <SignInButton envelope={envelope} />}
        {envelope.wasAbsent && <span>红包已退回企业</span>}
      </footer>
    </article>
  );
});

/**
 * The year appears only when it is not the current one, both taken in TownTime: "MM/DD" this year,
 * "YYYY/MM/DD" otherwise. Empty times are dropped before joining, so a single time stands without
 * a dash.
 */
const Times = ({ envelope: { interviewTime, interviewEndTime } }: EnvelopeProps) => {
  const day = new TownTime(interviewTime);
  return (
    <span className="flex gap-12 tabular-nums">
      <span>{day.format(day.isSame("year", TownTime.now()) ? "MM/DD" : "YYYY/MM/DD")}</span>
      {[interviewTime, interviewEndTime].map(DateTimeUtils.getHHss).filter(Boolean).join(" - ")}
    </span>
  );
};

/**
 * The grey look, shared by badges of what is over and by the button of somebody who is not there.
 */
const LATE = "bg-[#E5E5E5] text-ink-faint";
/**
 * The position is the signStatus, so the order must not change: 0 is "待签到", 2 is "签到成功".
 */
const STATES: readonly [word: string, look: string][] = [
  ["待签到", "bg-[#FFE6E6] text-brand"],
  ["已签到", "bg-[#FFEDE4] text-[#FE5100]"],
  ["签到成功", "bg-[#E3FFE6] text-[#56C939]"],
  ["签到超时", LATE],
  ["面试已取消", LATE],
];

/**
 * A proven absence goes before everything else, then an interview that was moved and whose sign-in
 * is void. Otherwise the table decides, so wasMoved alone changes nothing.
 */
const Status = ({ envelope: { signStatus, wasAbsent, wasMoved } }: EnvelopeProps) => {
  const isOver = wasMoved && signStatus === SignIn.void;
  const over = wasAbsent ? "爽约属实" : isOver && "面试已变更";
  // A missing status, or one beyond the table, falls back to the first entry. Status 2 gives
  // "签到成功" in green, but with wasAbsent it gives "爽约属实" in grey.
  const [word, look] = over ? [over, LATE] : (STATES[signStatus ?? 0] ?? STATES[0]!);
  return <span className={`shrink-0 rounded-2 px-4 text-10 leading-16 ${look}`}>{word}</span>;
};

/** Only who is there in time can sign in. Anybody else has the phone look once more where it is. */
const SignInButton = observer(({ envelope }: EnvelopeProps) => {
  // The method can be taken out of the logic like this because autoBind ties it to its instance.
  const { isInRange, isLocating, place, tryAgain, signIn } = useLogic(RedEnvelopeLogic);
  const { interviewTime } = envelope;
  // Before the sign-in opens there is only a text with the time, so neither task can be started
  // from here.
  if (!canSignInBy(interviewTime)) return <span>{signInOpens(interviewTime)}起可签到</span>;
  const isHere = isInRange(envelope);
  // Seen only while isHere is false. locate() keeps the old place until the new one is known, so
  // somebody who was in range can still sign in during a new look, without the text changing to
  // "正在获取定位...".
  const elsewhere = isLocating ? "正在获取定位..." : place ? "不在范围内" : "无法定位";
  return (
    <button
      type="button"
      className={`relative z-2 rounded-full px-12 text-12 leading-26 before:absolute before:-inset-10 ${isHere ? "bg-[#FFE6E6] text-brand" : LATE}`}
      onClick={() => void (isHere ? signIn : tryAgain).run(envelope)}
    >
      {isHere ? "面试签到" : elsewhere}
    </button>
  );
});

export const RedEnvelopeBinding = binding(RedEnvelopePage, RedEnvelopeLogic);
