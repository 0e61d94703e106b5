/*
 * Shows interview cards in a list, one awaited and one for each possible result, and a button that
 * opens a whole interview page. Everything is fixed text, so the countdown in the page's headline
 * stands still. The result cards take their order, icon and short words from the shared result
 * tables, and so follow a change made there.
 */
import { navigator } from "@/core/navigator";
import { binding } from "@/core/navigator_hooks";
import { VelmoraLongButton } from "../velmora_long_button";
import { VelmoraToast } from "../velmora_toast";
import { InterviewCard, TimeAndState } from "./interview_card";
import { InterviewFrame, InterviewSection, RecruitInterViewCardItemView, SignInPacketItem } from "./interview_frame";
import { interviewResults, ResultPicture, resultLooks } from "./interview_result";

export const title = "面试";

/**
 * Wrapped in binding because it is opened through navigator.openPage. The last row drops its
 * bottom line, as no other row follows it in the section.
 */
const Sample = binding(() => (
  <InterviewFrame title="1天2小时后面试" footer={<VelmoraLongButton title="修改面试" />}>
    <InterviewSection title="面试信息">
      <RecruitInterViewCardItemView title="时间" content="2026/03/08 14:00-15:00" />
      <RecruitInterViewCardItemView title="职位" content="前端工程师" onTap={() => VelmoraToast.show("选择职位")} />
      <SignInPacketItem amount={20} />
      <RecruitInterViewCardItemView title="地址" content="国际广场1号楼405室" showBottomLine={false} />
    </InterviewSection>
  </InterviewFrame>
));

/**
 * Only the first card is awaited, which turns its border and text to the brand colour.
 */
export default () => (
  <div className="-mx-16 flex flex-col gap-10 bg-ground p-12">
    <InterviewCard
      standing={<TimeAndState time="14:00" state="待面试" />}
      isAwaited
      avatar={null}
      title="与王小明的面试"
      lines={["前端工程师·8-12K"]}
    />
    {interviewResults.map((result) => (
      <InterviewCard
        key={result}
        standing={
          <>
            <ResultPicture result={result} className="size-18" />
            {resultLooks[result].short}
          </>
        }
        avatar={null}
        title="与王小明的面试"
        lines={["前端工程师·8-12K", "面试时间: 2026/03/08 14:00"]}
      />
    ))}
    <VelmoraLongButton title="打开一场面试" onPressed={() => void navigator.openPage(Sample)} />
  </div>
);
