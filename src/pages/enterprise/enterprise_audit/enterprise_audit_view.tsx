/*
 * Shows how a review stands, to a founder or to somebody joining a company. The state in the
 * page's arguments picks a row of STATES for the picture and the default words, and the logic
 * supplies other words for a joiner who waits or whose company is deserted. The same state decides
 * which buttons appear: asking for the result and signing out while waiting, publishing a post
 * after approval, and mending or applying again after a refusal.
 */
import { observer } from "mobx-react-lite";
import { signOut } from "@/actions/sign_out";
import { binding, useLogic } from "@/core/navigator_hooks";
import { ReviewStatus } from "@/shared/codes";
import { Page } from "@/widgets/page";
import { SwitchingAccounts } from "@/widgets/switching_accounts";
import { VelmoraImage } from "@/widgets/velmora_image";
import { quietLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import { AgreementLink } from "@/widgets/web_link";
import { RemittanceAccount, WrongName } from "../flow_parts";
import { EnterpriseAuditLogic } from "./enterprise_audit_logic";

/** What the page says of a review, to a founder and to who joins; whoever waits to join reads more. */
const STATES = [
  {
    picture: "search_no_data",
    title: "人工审核中  请您耐心等待",
    texts: ["审核结果会第一时间以短信的方式通知您！请您留意系统通知并及时查看。"],
  },
  {
    picture: "smiling_face",
    title: "审核成功",
    texts: [
      "企业创建成功，欢迎使用汐岚职选APP，赶快为您的企业招募更多的人才吧。",
      "加入成功，欢迎使用汐岚职选APP，赶快为您的企业招募更多的人才吧。",
    ],
  },
  {
    picture: "cry_face",
    title: "审核失败",
    texts: ["请根据审核原因，修改您的认证信息", "您的加入申请未通过，请重新申请或联系该企业管理员"],
  },
] as const;
/**
 * Replaces the words alone: the picture of the refusal stays, and so does the button to apply
 * again.
 */
const DESERTED = { title: "申请已失效", text: "该企业已没有招聘者，无法处理您的申请，请重新填写公司信息" };

export const EnterpriseAuditPage = observer(() => {
  const logic = useLogic(EnterpriseAuditLogic);
  const { isJoining, isDeserted, page } = logic;
  // The state is used as an index, so the order of the rows in STATES has to match the numbers of
  // ReviewStatus. A state without a row falls back to the third, the refusal.
  const { picture, title, texts } = STATES[page.args.state] ?? STATES[2];
  // Set just for a joiner who waits; in other cases the licence button and the link for a wrong
  // name stay away. Its button also makes signing out look quiet, and isShown does the same to the
  // licence button once a licence has been handed in.
  const waiting = isJoining && page.args.state === ReviewStatus.waits ? logic.waitingToJoin : undefined;
  // The waiting row has a single text, so index 1 would find nothing there. A joiner who waits
  // never gets that far, because waiting is taken first. A refused joiner whose company still has
  // recruiters reads texts[1] of the third row, a founder texts[0].
  const said = isDeserted ? DESERTED : (waiting ?? { title, text: texts[isJoining ? 1 : 0] });
  return (
    <Page
      title="企业审核"
      appBar={{ isBack: false, actions: <SwitchingAccounts /> }}
      className="flex flex-col items-center px-53 text-center"
      footer={
        page.args.state === ReviewStatus.waits && (
          <>
            <VelmoraLongButton {...quietLook} title="查看结果" onPressed={logic.getReviewResult.run} />
            <VelmoraLongButton {...(waiting?.button && quietLook)} title="退出登录" onPressed={() => signOut()} />
          </>
        )
      }
    >
      <VelmoraImage source={`assets/images/${picture}.svg`} width={200} height={150} className="mt-80" />
      <h2 className="mt-20 text-18 font-semibold whitespace-pre">{said.title}</h2>
      <p className="mt-12 mb-40 text-14 leading-21 text-balance text-ink-soft">{said.text}</p>
      {page.args.state === ReviewStatus.waits && !isJoining && (
        <div className="-mx-29 self-stretch text-left">
          <RemittanceAccount />
        </div>
      )}
      {waiting?.button && (
        <VelmoraLongButton {...(waiting.isShown && quietLook)} title={waiting.button} onPressed={logic.showLicense} />
      )}
      {waiting && <WrongName className="mt-16 text-ink-faint" />}
      {page.args.state === ReviewStatus.passed && (
        <>
          <VelmoraLongButton title="发布岗位" onPressed={logic.publish} />
          <p className="mt-16 text-12 text-ink-faint">
            请在招聘前阅读<AgreementLink index={7}>《汐岚职选招聘平台规范》</AgreementLink>
          </p>
        </>
      )}
      {page.args.state === ReviewStatus.refused &&
        (isJoining ? (
          <VelmoraLongButton title="重新申请" onPressed={logic.applyAgain} />
        ) : (
          <VelmoraLongButton title="去修改信息" onPressed={logic.mend.run} />
        ))}
    </Page>
  );
});

export const EnterpriseAuditBinding = binding(EnterpriseAuditPage, EnterpriseAuditLogic);
