/*
 * Draws the second step of publishing for both kinds of work: the requirement rows over a button
 * that publishes, enabled once the form is complete.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { ProcessView } from "@/widgets/process_view";
import { PublishPostFullLogic, PublishPostPartLogic } from "./post_requirements_logic";
import { PostFormFrame, RequirementRows } from "./post_rows";
import { STEPS } from "./publish_post_view";

const secondStep = (title: string, logic: typeof PublishPostFullLogic) =>
  observer(() => {
    // The form is the one that the first step holds, so choices made here are there as well after
    // going back. `savePublishPost` is a plain function that adds the page's arguments, hence no
    // `.run`.
    const { form, savePublishPost } = useLogic(logic);
    return (
      <PostFormFrame title={title} button="发布" enabled={form.isComplete} onTap={savePublishPost}>
        <ProcessView titles={STEPS} isSecond />
        <RequirementRows form={form} />
      </PostFormFrame>
    );
  });

export const PublishPostFullPage = secondStep("发布招聘岗位", PublishPostFullLogic);
export const PublishPostPartPage = secondStep("发布兼职", PublishPostPartLogic);

export const PublishPostFullBinding = binding(PublishPostFullPage, PublishPostFullLogic);

export const PublishPostPartBinding = binding(PublishPostPartPage, PublishPostPartLogic);
