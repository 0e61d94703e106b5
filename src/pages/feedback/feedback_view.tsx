/*
 * Draws the feedback form with its type, text, phone number and pictures. FeedbackLogic holds all
 * the values: the inputs write into it through setters, and the button starts its submit task,
 * which checks, sends and closes the page. Types and Content look up the same logic themselves
 * instead of getting props. So a keystroke in the text redraws Content and not the whole page.
 */
import { Radio } from "@base-ui/react/radio";
import { RadioGroup } from "@base-ui/react/radio-group";
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { AppNavigator } from "@/routes/app_navigator";
import { feedbackTypes } from "@/shared/feedback_types";
import { Page } from "@/widgets/page";
import { ImageMultiWidget } from "@/widgets/photos/image_multi_widget";
import { TextBox } from "@/widgets/text_box";
import { VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraLongButton, whiteLook } from "@/widgets/velmora_long_button";
import { phoneField } from "@/widgets/velmora_text_field";
import { FeedbackLogic } from "./feedback_logic";

/**
 * The logic's validate asks only whether the text is empty, so on the form the length is limited
 * by the text box alone.
 */
const LONGEST = 500;
/**
 * Feeds both the hint and the picker, so the number told is the number allowed. The refusal of a
 * fifth picture names four as well, so a change here has to go along with that message.
 */
const MOST_PHOTOS = 4;

export const FeedbackPage = observer(() => {
  // The pending state of submit covers the pause after the thanks too: if the answer takes one
  // second, the form stays inert for about three, as the logic waits another 2000 ms before it
  // closes the page.
  const logic = useLogic(FeedbackLogic);
  return (
    <Page title="意见反馈" isGrey>
      {/* Nothing is changed or opened any more while it is sent, nor while the thanks can be read. */}
      <div inert={logic.submit.pending} className="flex min-h-[calc(80*var(--seen))] flex-col px-12 pt-8 pb-20">
        <div className="rounded-16 bg-white p-16">
          <Label isRequired>反馈类型</Label>
          <Types />
          <Label isRequired>反馈内容</Label>
          <Content />
          {/* biome-ignore lint/a11y/noLabelWithoutControl: the field is what phoneField draws */}
          <label className="flex items-center gap-12">
            <Label>手机号码</Label>
            <span className="h-36 flex-1 rounded-4 border-[0.5px] border-[#979797]/34 px-12">
              {phoneField({
                value: logic.phone,
                onChange: setter(logic, "phone"),
                hintText: "",
                autofoucs: false,
              })}
            </span>
          </label>
        </div>
        <div className="flex-1 px-4 py-16">
          <div className="mb-12 flex items-center justify-between">
            <Label>提交凭证</Label>
            <span className="text-11 text-ink-faint">仅限 {MOST_PHOTOS} 张照片</span>
          </div>
          <ImageMultiWidget maxCount={MOST_PHOTOS} onChanged={setter(logic, "imageUrls")} />
        </div>
        <div className="flex gap-12">
          <VelmoraLongButton
            title="我的反馈"
            className="flex-2"
            radius={8}
            {...whiteLook}
            onPressed={AppNavigator.toMyFeedback}
          />
          <VelmoraLongButton title="提交反馈" className="flex-3" radius={8} onPressed={logic.submit.run} />
        </div>
      </div>
    </Page>
  );
});

/**
 * isRequired only draws the star; what is really demanded stands in the logic's validate. The two
 * have to agree: the phone has no star, and an empty one passes there. The type needs no check,
 * because selectedTypeIndex starts at 0 and is never empty.
 */
const Label = ({ isRequired = false, children }: { isRequired?: boolean; children: ReactNode }) => (
  <span className="flex items-start gap-2 text-15 font-medium">
    {children}
    {isRequired && (
      <VelmoraImage source="assets/image_recruit/star_hint.svg" width={8} height={8} color="var(--color-brand)" />
    )}
  </span>
);

/**
 * The code of an entry is stored, not its place in the row, and goes out as the type of the
 * opinion: whoever taps the entry with code 2 sends type 2. The codes therefore have to be the
 * ones the server knows.
 */
const Types = observer(() => {
  const logic = useLogic(FeedbackLogic);
  return (
    <RadioGroup
      aria-label="反馈类型"
      value={logic.selectedTypeIndex}
      onValueChange={setter(logic, "selectedTypeIndex")}
      className="mt-12 mb-20 flex gap-12"
    >
      {feedbackTypes.map(({ code, name }) => (
        <Radio.Root
          key={code}
          value={code}
          className="flex h-34 flex-1 cursor-pointer items-center justify-center rounded-4 bg-ground text-13 data-checked:bg-[#F6ACAC]/20 data-checked:text-[#F32E2E]"
        >
          {name}
        </Radio.Root>
      ))}
    </RadioGroup>
  );
});

/**
 * An observer of its own, since it is the one that reads content, which changes with each
 * keystroke.
 */
const Content = observer(() => {
  const logic = useLogic(FeedbackLogic);
  return (
    <TextBox
      aria-label="反馈内容"
      className="mt-12 mb-16 h-140"
      maxLength={LONGEST}
      value={logic.content}
      onChange={setter(logic, "content")}
    />
  );
});

export const FeedbackBinding = binding(FeedbackPage, FeedbackLogic);
