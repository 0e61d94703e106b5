/*
 * Draws the login page from LoginLogic: logo, a status line, the phone and code card, the
 * agreement and the other ways to sign in. It keeps no state of its own; taps go to the logic's
 * methods and tasks, and as an observer it draws again when a value it has read changes. The
 * WeChat button can therefore turn up after the first drawing, once onInit has learned that the
 * app is installed.
 */
import { observer } from "mobx-react-lite";
import { asset } from "@/assets";
import { S } from "@/common/l10n";
import { binding, useLogic } from "@/core/navigator_hooks";
import { Agreement } from "@/widgets/agreement";
import { Page } from "@/widgets/page";
import { PhoneCodeCard } from "@/widgets/phone_code/phone_code_card";
import { SwitchingAccounts } from "@/widgets/switching_accounts";
import { AgreementLink } from "@/widgets/web_link";
import { LoginLogic } from "./login_logic";

export const LoginPage = observer(() => {
  const logic = useLogic(LoginLogic);
  // Read while drawing and not once at load, so each drawing takes the texts that are current
  // then.
  const { app_name, login_read1, login_read2, login_and } = S.current;
  // The status line prefers the missing connection to the reason for the sign-out when both hold.
  // The lower block with its heading appears if at least one other way exists, and each button
  // then has its own condition.
  return (
    <Page
      isGrey
      appBar={{ isBack: false, actions: <SwitchingAccounts isShowLabel /> }}
      className="flex flex-col px-24 [container-type:size]"
    >
      {/* On a small phone the keyboard leaves room for the form alone. */}
      <div className="flex flex-col items-center pt-20 pb-36 [@container(max-height:376px)]:pt-0 [@container(max-height:376px)]:pb-12">
        <img
          src={asset("assets/images/logo.svg")}
          alt=""
          className="size-72 rounded-16 [@container(max-height:376px)]:hidden"
        />
        <h1 className="mt-12 text-20 font-semibold">{app_name}</h1>
        {(logic.awaitsLine || logic.whySignedOut) && (
          <p className="mt-12 text-center text-13 text-ink-soft" role="status">
            {logic.awaitsLine ? "网络未连接，恢复后自动登录" : logic.whySignedOut}
          </p>
        )}
      </div>
      <PhoneCodeCard form={logic.form} onTapVerifyCode={logic.onTapVerifyCode} onConfirm={logic.login.run} />
      <Agreement isGiven={logic.selProtocol} onTap={logic.onTapReadProtocol}>
        {login_read1}
        <AgreementLink index={0}>{login_read2}</AgreementLink>
        {login_and}
        <AgreementLink index={1}>《汐岚职选隐私协议》</AgreementLink>
      </Agreement>
      {(logic.wechatInstalled || logic.isIOS) && (
        <div className="mt-auto pt-60 pb-40">
          <div className="flex items-center gap-12 text-12 text-ink-faint">
            <span className="h-px flex-1 bg-linear-to-l from-[#C8C8C8] to-transparent" />
            其他登录方式
            <span className="h-px flex-1 bg-linear-to-r from-[#C8C8C8] to-transparent" />
          </div>
          <div className="mt-20 flex justify-evenly">
            {logic.wechatInstalled && (
              <OtherWay icon="assets/images/wechat.svg" title={S.current.wechat_login} onTap={logic.wechatLogin.run} />
            )}
            {logic.isIOS && <OtherWay icon="assets/images/apple.svg" title="苹果登录" onTap={logic.appleLogin.run} />}
          </div>
        </div>
      )}
    </Page>
  );
});

/**
 * One round button with its title below. It calls onTap without arguments, so the click event
 * never reaches the task's run as if it were input.
 */
const OtherWay = ({ icon, title, onTap }: { icon: string; title: string; onTap: () => void }) => (
  <button type="button" className="flex flex-col items-center gap-8 text-12" onClick={() => onTap()}>
    <span className="flex size-44 items-center justify-center rounded-full bg-white">
      <img src={asset(icon)} alt="" className="size-24" />
    </span>
    {title}
  </button>
);

export const LoginBinding = binding(LoginPage, LoginLogic);
