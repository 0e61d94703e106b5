/*
 * Draws the page frame and the rows from which the publishing steps and the editors put their
 * pages together. The rows keep no state: they read the given `PostForm` inside observers, and a
 * tap calls a method of the form, whose change to `post` draws them again. These methods are
 * passed on bare, which works because the form binds them to itself. Which rows appear, and which
 * can be tapped, depends on `isNew` and `isPartTime`.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { DictionaryEnum, nameOf } from "@/common/dictionary_controller";
import { PostStatus } from "@/shared/codes";
import { FormView } from "@/widgets/form_view";
import { HelpBubble } from "@/widgets/help_bubble";
import { Page } from "@/widgets/page";
import { Arrow, Row } from "@/widgets/row";
import type { AppBarProps } from "@/widgets/velmora_app_bar";
import { ConfirmButtonView } from "@/widgets/velmora_long_button";
import { VelmoraSwitch } from "@/widgets/velmora_switch";
import type { PostForm } from "./post_form";

interface FormProps {
  form: PostForm;
}

interface FrameProps {
  title?: string;
  appBar?: AppBarProps;
  button: string;
  /** Another button before that one. */
  before?: ReactNode;
  /** All is filled in that the button needs. */
  enabled: boolean;
  onTap: () => void;
  children: ReactNode;
}

/**
 * `title` and `appBar` go on to `Page` untouched. The frame knows no form, so the caller decides
 * through `enabled` whether the button can be used.
 */
export const PostFormFrame = ({ button, before, enabled, onTap, children, ...page }: FrameProps) => (
  <Page
    {...page}
    className="px-24 pb-24"
    footer={
      <div className="bg-white shadow-[0_-2px_10px_rgb(0_0_0/0.05)] holds-buttons">
        {before}
        <ConfirmButtonView text={button} enabled={enabled} onTap={onTap} />
      </div>
    }
  >
    {children}
  </Page>
);

/** A post is called as it was published, unless that was refused. */
export const TitleRow = observer(({ form: { post, isNew, change } }: FormProps) => {
  // `isNew` goes by a null id. A saved post gets an `onChange` just in the refused status;
  // otherwise undefined is passed, and typing has no way into the form.
  const mayChange = isNew || post.status === PostStatus.REVIE_FAILD;
  return (
    <FormView
      title="岗位名称"
      hint="招聘岗位名称"
      maxLength={10}
      value={post.title}
      onChange={mayChange ? (title) => change({ title }) : undefined}
    />
  );
});

export const DutyRow = observer(({ form }: FormProps) => (
  <FormView title="岗位描述" hint="介绍工作内容、职位要求、加分项" value={form.post.postDuty} onTap={form.writeDuty} />
));

interface ChoiceProps {
  title: string;
  hint?: string;
  value: string | null;
  onTap: () => void;
}

/**
 * Without a hint of its own a row makes one from its title: `结算方式` gives `填写结算方式`.
 */
const Choice = ({ title, hint = `填写${title}`, value, onTap }: ChoiceProps) => (
  <FormView title={title} hint={hint} value={value} onTap={onTap} />
);

/**
 * Stands apart from the requirements because the editor of a post with `prop` set shows it without
 * them.
 */
export const LastDayRow = observer(({ form }: FormProps) => (
  <Choice title="截止招聘时间" value={form.post.endTime} onTap={form.chooseLastDay} />
));

/** What a post asks for and offers. */
export const RequirementRows = observer(({ form }: FormProps) => {
  // Part-time work adds settlement, hours and last day. Settlement stands above pay because the
  // form refuses to open the pay wheel without it and clears the pay when it changes. The address
  // can be chosen for a new post; a saved one shows its `postAddress` with nothing to tap.
  const { post, isPartTime, isNew } = form;
  return (
    <>
      <Choice
        title="经验要求"
        value={nameOf(post.experience, DictionaryEnum.experience)}
        onTap={form.chooseExperience}
      />
      <Choice
        title={isNew && !isPartTime ? "学历要求" : "最低学历"}
        hint="填写最低学历"
        value={nameOf(post.background, DictionaryEnum.education)}
        onTap={form.chooseEducation}
      />
      {isPartTime && (
        <Choice
          title="结算方式"
          value={nameOf(post.settlementMethod, DictionaryEnum.settlementMethod)}
          onTap={form.chooseSettlement}
        />
      )}
      <Choice title={isPartTime ? "职位薪资" : "薪资范围"} value={form.pay} onTap={form.choosePay} />
      {isPartTime && <Choice title="兼职时间" value={form.days} onTap={form.chooseHours} />}
      <Choice title="职位关键词" value={post.tag} onTap={form.chooseKeywords} />
      {isNew ? (
        <Choice title="工作地址" value={form.place} onTap={form.chooseAddress} />
      ) : (
        <FormView title="工作地址" value={form.place} />
      )}
      {isPartTime && <LastDayRow form={form} />}
      <Choice title="行业要求" value={post.industryNames} onTap={form.chooseIndustries} />
    </>
  );
});

/** What whoever comes to the interview is paid. */
export const RedPacketRows = observer(({ form }: FormProps) => {
  // Only 1 counts as on, so null and 0 both hide the amount. Switching off leaves `packetMoney`
  // alone, and the same amount is back when it is switched on again.
  const isOn = form.post.redPacket === 1;
  return (
    <section className="border-b border-ground py-8">
      <div className="flex h-48 items-center gap-6 text-16">
        签到红包
        <HelpBubble label="签到红包说明">
          发送面试邀请后，平台锁定对应金额的岚豆；对方到场签到并经您确认后，即可领取红包。未接受邀请或未签到的，岚豆会自动原路退回。岚豆余额不足时，求职者看不到该红包。
        </HelpBubble>
        <span className="-mr-9 ml-auto flex">
          <VelmoraSwitch aria-label="签到红包" value={isOn} onChanged={form.switchRedPacket} />
        </span>
      </div>
      {isOn && (
        <div className="animate-rise">
          <Row onTap={form.chooseAmount} line="" className="py-8">
            <span className="flex-1 text-12 text-ink-faint">
              签到红包
              <span className="mt-5 block text-16 text-brand">¥ {form.post.packetMoney ?? 0}</span>
            </span>
            <Arrow />
          </Row>
          <p className="pb-12 text-12 text-ink-faint">提示：您在发送面试邀请时，平台将会暂时锁定对应金额的岚豆。</p>
        </div>
      )}
    </section>
  );
});
