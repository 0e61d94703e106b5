/*
 * Draws the user's record as rows, each showing one value and handing taps to PersonalInfoLogic,
 * which opens an editor or a dialog or saves at once. Values are read through logic.user, so a
 * saved change appears as soon as the profile holds it. During onboarding the back button gives
 * way to a sign-out, and a footer with two ways onward is added.
 */
import { observer } from "mobx-react-lite";
import { signOut } from "@/actions/sign_out";
import { binding, useLogic } from "@/core/navigator_hooks";
import { InfoRow, InfoText } from "@/widgets/info_row";
import { Page } from "@/widgets/page";
import { BarButton } from "@/widgets/velmora_app_bar";
import { SwitchButton } from "@/widgets/velmora_choice";
import { VelmoraImage } from "@/widgets/velmora_image";
import { quietLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import { PersonalInfoLogic } from "./personal_info_logic";

export const PersonalInfoPage = observer(() => {
  const logic = useLogic(PersonalInfoLogic);
  // Until the profile has a record logic.user is an empty object, so these are undefined and the
  // required rows count as missing.
  const { avatar, nickName, wechat, birthday, email } = logic.user;
  // The sex falls back to -1 through ?? and not ||, because 0 is a real choice and must not be
  // taken for none.
  return (
    <Page
      title="个人信息"
      appBar={{ isBack: !logic.isOnboarding, actions: logic.isOnboarding && <SignOut /> }}
      footer={logic.isOnboarding && <Onwards logic={logic} />}
    >
      <InfoRow title="头像" verticalSpace={10} isMissing={logic.isMissing("avatar")}>
        <button
          type="button"
          aria-label="修改头像"
          className="relative flex before:absolute before:-inset-12"
          onClick={logic.editAvatar}
        >
          {VelmoraImage.userAvatar(avatar, { width: 48, height: 48 })}
        </button>
      </InfoRow>
      <InfoRow title="姓名" isMissing={logic.isMissing("nickName")} onTap={logic.editUserName}>
        <InfoText text={nickName} missing="未填写" />
      </InfoRow>
      <InfoRow title="性别" verticalSpace={15} isMissing={logic.isMissing("sex")}>
        <SwitchButton
          label="性别"
          leftTitle="男"
          rightTitle="女"
          selectedIndex={logic.sex ?? -1}
          onChanged={logic.updateUserSex}
        />
      </InfoRow>
      <InfoRow title="参加工作时间" verticalSpace={15}>
        <StartOfWork logic={logic} />
      </InfoRow>
      <InfoRow title="微信号" onTap={logic.editWechat} note="微信号只有在你与对方申请交换时才会告知对方">
        <InfoText text={wechat} missing="未绑定" />
      </InfoRow>
      <InfoRow title="出生年月" isMissing={logic.isMissing("birthday")} onTap={logic.showChooseBirthday}>
        <InfoText text={birthday} missing="未设置" />
      </InfoRow>
      <InfoRow title="邮箱" onTap={logic.editEmail}>
        <InfoText text={email} missing="未绑定" />
      </InfoRow>
    </Page>
  );
});

/** A month, or an empty text for who comes straight from school; neither is lit before one is chosen. */
const StartOfWork = observer(({ logic }: { logic: PersonalInfoLogic }) => {
  // Has three states: null or undefined lights neither chip, "" lights the first, and a month such
  // as "2026-06" lights the second and becomes its text.
  const { startWorkDate } = logic.user;
  const chip = (text: string, isChosen: boolean, onTap: () => void) => (
    <button
      type="button"
      aria-pressed={isChosen}
      className={`h-30 rounded-4 px-12 text-13 ${isChosen ? "bg-brand-gradient text-white" : "bg-ground text-ink-faint"}`}
      onClick={onTap}
    >
      {text}
    </button>
  );
  // The second text needs || and not ??: after the first chip is chosen the value is "", and the
  // prompt has to show again.
  return (
    <span className="flex gap-10">
      {chip("应届生", startWorkDate === "", () => logic.updateStartWorkTime(""))}
      {chip(startWorkDate || "请选择时间", !!startWorkDate, logic.showStartWorkTime)}
    </span>
  );
});

/** For who signed in with the wrong role or phone. */
const SignOut = () => <BarButton title="退出登录" isQuiet onTap={() => signOut()} />;

/**
 * Both buttons run jumpHome, which stops at the first required value that is missing. Past that,
 * the first opens the online resume and the second goes on to wherever the login leads.
 */
const Onwards = ({ logic }: { logic: PersonalInfoLogic }) => (
  <>
    <VelmoraLongButton
      title="完善信息"
      {...quietLook}
      onPressed={() => logic.jumpHome.run({ isJumpEditOnline: true })}
    />
    <VelmoraLongButton title="先看看稍后填写" className="flex-2" onPressed={logic.jumpHome.run} />
  </>
);

/**
 * Has to stand below PersonalInfoPage, which is read while the module loads; StartOfWork, SignOut
 * and Onwards are read only on rendering and may follow the page.
 */
export const PersonalInfoBinding = binding(PersonalInfoPage, PersonalInfoLogic);
