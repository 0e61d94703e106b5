import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_view";
import { SwitchingAccounts } from "@/pages/enterprise/enterprise_certification/switching_accounts";
import { FormView } from "@/widgets/form_view";
import { ProcessView } from "@/widgets/process_view";
import { DutyRow, PostFormFrame, RedPacketRows } from "./post_rows";
import { PublishPostLogic } from "./publish_post_logic";

export const STEPS = ["填写基本信息", "选择职位要求"] as const;

export const PublishPostPage = observer(() => {
  const { form, isFirst, toSavePublishPost } = useLogic(PublishPostLogic);
  const { post, isPartTime, isBegun, chooseType, chooseCategory, change } = form;
  return (
    <PostFormFrame
      title="发布招聘岗位"
      appBar={isFirst ? { isBack: false, actions: <SwitchingAccounts /> } : {}}
      button="下一步"
      enabled={isBegun}
      onTap={toSavePublishPost}
    >
      <ProcessView titles={STEPS} isSecond={false} />
      <RedPacketRows form={form} />
      <div className="flex h-64 items-center justify-between border-b border-ground text-16">
        招聘类型
        <div className="flex rounded-4 border border-brand p-1">
          <JobType text="全职" isChosen={!isPartTime} onTap={() => chooseType(0)} />
          <JobType text="兼职" isChosen={isPartTime} onTap={() => chooseType(1)} />
        </div>
      </div>
      <FormView title="职位类型" hint="请填写职位类型，如销售专员" value={post.postName} onTap={chooseCategory} />
      <FormView title="岗位名称" hint="招聘岗位名称" value={post.title} onChange={(title) => change({ title })} />
      <DutyRow form={form} />
      <p className="pt-16 text-12 text-ink-faint">注：招聘类型、职位类型发布后不可修改</p>
    </PostFormFrame>
  );
});

const JobType = ({ text, isChosen, onTap }: { text: string; isChosen: boolean; onTap: () => void }) => (
  <button
    type="button"
    aria-pressed={isChosen}
    className={`h-28 w-60 rounded-3 text-13 ${isChosen ? "bg-brand text-white" : "text-brand"}`}
    onClick={() => onTap()}
  >
    {text}
  </button>
);
