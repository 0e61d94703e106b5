/*
 * Draws the first step of publishing: red packet, type, category, title and duty, with a button to
 * the second step. The fields read and change the logic's form directly, so the page holds no
 * state of its own. On a first post the back button gives way to switching accounts and signing
 * out.
 */
import { observer } from "mobx-react-lite";
import { signOut } from "@/actions/sign_out";
import { binding, useLogic } from "@/core/navigator_hooks";
import { FormView } from "@/widgets/form_view";
import { ProcessView } from "@/widgets/process_view";
import { SwitchingAccounts } from "@/widgets/switching_accounts";
import { SwitchButton } from "@/widgets/velmora_choice";
import { quietLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import { DutyRow, PostFormFrame, RedPacketRows, TitleRow } from "./post_rows";
import { PublishPostLogic } from "./publish_post_logic";

export const STEPS = ["填写基本信息", "选择职位要求"] as const;

/**
 * As an observer it renders again when form values read here change; that is how isBegun enables
 * the button.
 */
export const PublishPostPage = observer(() => {
  // Taken off the logic without its receiver, so toSavePublishPost must stay bound.
  const { form, isFirst, toSavePublishPost } = useLogic(PublishPostLogic);
  const { post, isBegun, chooseType, chooseCategory } = form;
  return (
    <PostFormFrame
      title="发布招聘岗位"
      appBar={isFirst ? { isBack: false, actions: <SwitchingAccounts /> } : {}}
      before={isFirst && <VelmoraLongButton {...quietLook} title="退出登录" onPressed={() => signOut()} />}
      button="下一步"
      enabled={isBegun}
      onTap={toSavePublishPost}
    >
      <ProcessView titles={STEPS} isSecond={false} />
      <RedPacketRows form={form} />
      <div className="flex h-64 items-center justify-between border-b border-ground text-16">
        招聘类型
        <SwitchButton
          label="招聘类型"
          leftTitle="全职"
          rightTitle="兼职"
          selectedIndex={post.type ?? 0}
          onChanged={chooseType}
        />
      </div>
      <FormView title="职位类型" hint="请填写职位类型，如销售专员" value={post.postName} onTap={chooseCategory} />
      <TitleRow form={form} />
      <DutyRow form={form} />
      <p className="pt-16 text-12 text-ink-faint">注：招聘类型、职位类型发布后不可修改</p>
    </PostFormFrame>
  );
});

export const PublishPostBinding = binding(PublishPostPage, PublishPostLogic);
