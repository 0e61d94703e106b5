import { observer } from "mobx-react-lite";
import { binding } from "@/core/layer";
import { useLogic } from "@/core/navigator_view";
import { FormView } from "@/widgets/form_view";
import { Heading } from "@/widgets/heading";
import { PublishPostEditFullLogic, PublishPostEditPartLogic } from "./post_edit_logic";
import { DutyRow, PostFormFrame, RedPacketRows, RequirementRows } from "./post_rows";

/** `category` is what the post's category is called. */
const editor = (title: string, category: string, logic: typeof PublishPostEditFullLogic) =>
  observer(() => {
    const { form, savePublishPost } = useLogic(logic);
    return (
      <PostFormFrame button="发布" enabled={form.isComplete} onTap={savePublishPost.run}>
        <Heading title={title} />
        <RedPacketRows form={form} />
        <FormView title={category} value={form.post.postName} />
        <FormView title="岗位名称" value={form.post.title} />
        <DutyRow form={form} />
        <RequirementRows form={form} />
      </PostFormFrame>
    );
  });

export const PublishPostEditFullPage = editor("编辑招聘岗位", "职位类型", PublishPostEditFullLogic);
export const PublishPostEditPartPage = editor("编辑兼职", "职位名称", PublishPostEditPartLogic);

export const PublishPostEditFullBinding = binding(PublishPostEditFullPage, PublishPostEditFullLogic);

export const PublishPostEditPartBinding = binding(PublishPostEditPartPage, PublishPostEditPartLogic);
