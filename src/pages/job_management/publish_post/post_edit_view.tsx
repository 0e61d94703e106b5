/*
 * Builds the two editor pages from one function; they differ in heading, category label and logic
 * class. The page reads the form inside an observer and so follows its changes, and it shows fewer
 * rows for a post with `prop` set. The bindings join each page to its logic.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { inUse } from "@/pages/props/cards";
import { FormView } from "@/widgets/form_view";
import { Heading } from "@/widgets/heading";
import { BarButton } from "@/widgets/velmora_app_bar";
import { PublishPostEditFullLogic, PublishPostEditPartLogic } from "./post_edit_logic";
import { DutyRow, LastDayRow, PostFormFrame, RedPacketRows, RequirementRows, TitleRow } from "./post_rows";

/** `category` is what the post's category is called. */
const editor = (title: string, category: string, logic: typeof PublishPostEditFullLogic) =>
  observer(() => {
    const { form, savePublishPost, isUnseen, goBack } = useLogic(logic);
    // A truthy `prop` leaves the title row and the last day; red packet, duty, requirements and
    // the button for restoring the old content are withheld.
    const isShown = form.post.prop; // by a card
    return (
      <PostFormFrame
        appBar={{ actions: isUnseen && !isShown && <BarButton title="恢复原内容" isQuiet onTap={goBack} /> }}
        button="发布"
        enabled={form.isComplete}
        onTap={savePublishPost.run}
      >
        <Heading title={title} />
        {!isShown && <RedPacketRows form={form} />}
        <FormView title={category} value={form.post.postName} />
        <TitleRow form={form} />
        {isShown ? (
          <>
            <LastDayRow form={form} />
            <p className="pt-16 text-12 text-ink-faint">{inUse(form.post)}，使用结束前只能延后截止招聘时间</p>
          </>
        ) : (
          <>
            <DutyRow form={form} />
            <RequirementRows form={form} />
          </>
        )}
      </PostFormFrame>
    );
  });

/**
 * Both logic classes declare `type` as a number, so the part-time one fits the parameter that is
 * typed after the full-time one.
 */
export const PublishPostEditFullPage = editor("编辑招聘岗位", "职位类型", PublishPostEditFullLogic);
export const PublishPostEditPartPage = editor("编辑兼职", "职位名称", PublishPostEditPartLogic);

export const PublishPostEditFullBinding = binding(PublishPostEditFullPage, PublishPostEditFullLogic);

export const PublishPostEditPartBinding = binding(PublishPostEditPartPage, PublishPostEditPartLogic);
