/*
 * Draws the complaint form: the time of the interview, one reason, a text and photos as proof.
 * Each input writes into the controller, whose isComplete then enables the button in the footer.
 * The reasons appear through LoadedView once they have been fetched, while the remaining inputs
 * don't wait for them.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { Chip } from "@/widgets/chip";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { ImageMultiWidget } from "@/widgets/photos/image_multi_widget";
import { TextBox } from "@/widgets/text_box";
import { ConfirmButtonView } from "@/widgets/velmora_long_button";
import { RecruitInterviewReportController } from "./recruit_interview_report_controller";

/**
 * Limit of the text box alone; the controller checks just that the text isn't empty.
 */
const LONGEST = 50;
/**
 * Used both in the heading and by the photo picker, so that the number told and the number allowed
 * can't drift apart.
 */
const MOST_PHOTOS = 6;

export const RecruitInterviewReportView = observer(() => {
  const logic = useLogic(RecruitInterviewReportController);
  return (
    <Page
      title="爽约投诉"
      className="px-24 pb-20"
      footer={<ConfirmButtonView text="提交" enabled={logic.isComplete} onTap={logic.submitComplaintRecord.run} />}
    >
      <h2 className="pt-12 pb-8 text-16 font-medium">面试时间</h2>
      <p className="text-ink-soft">{logic.page.args.interviewTime}</p>
      <Required>具体情况说明（单选）</Required>
      <div className="flex min-h-32 flex-wrap gap-10">
        <LoadedView of={logic.reasons} isPart>
          {(reasons) =>
            reasons.map(({ code, name }) => (
              <Chip
                key={code}
                text={name}
                isChosen={code === logic.reason}
                onTap={() => {
                  // One field holds the choice, so a new code replaces the former. Tapping the
                  // chosen chip again leaves it chosen.
                  logic.reason = code;
                }}
              />
            ))
          }
        </LoadedView>
      </div>
      <TextBox
        className="mt-14 h-118"
        placeholder="说点什么..."
        aria-label="具体情况"
        maxLength={LONGEST}
        value={logic.content}
        onChange={setter(logic, "content")}
      />
      <Required>图片证明（最多{MOST_PHOTOS}张）</Required>
      <div className="rounded-8 bg-ground p-12">
        <ImageMultiWidget maxCount={MOST_PHOTOS} onChanged={logic.setImages} />
      </div>
      <p className="mt-12 text-12 leading-18 text-ink-faint">
        *请上传面试时间过后，与人才的文字截图作为投诉证据，微信或者平台内均可。
        <br />
        *提交投诉后，会自动将人才拉黑处理。
      </p>
    </Page>
  );
});

/**
 * Heading with a star for inputs without which isComplete stays false. The time above uses a plain
 * heading, as it is given and not entered.
 */
const Required = ({ children }: { children: ReactNode }) => (
  <h2 className="pt-20 pb-10 text-16 font-medium">
    <span className="text-brand">*</span> {children}
  </h2>
);

export const RecruitInterviewReportBinding = binding(RecruitInterviewReportView, RecruitInterviewReportController);
