/*
 * Takes a real name and an identity number and sends them on to the check. The page keeps no
 * state: both fields show what RealNameLogic holds and hand each edit back through change. A tap
 * on the button goes to confirm, which either opens a dialog that gets verify.run as its onOk, or
 * asks for the agreement first. The filter of the number field drops everything but digits and the
 * letter X in either case.
 */
import { observer } from "mobx-react-lite";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { latin } from "@/shared/latin";
import { formatPhoneNumber } from "@/texts/text_utils";
import { Agreement } from "@/widgets/agreement";
import { AuthenticationTipsDialog } from "@/widgets/dialogs/notice_dialogs";
import { Heading } from "@/widgets/heading";
import { Page } from "@/widgets/page";
import { ConfirmButtonView } from "@/widgets/velmora_long_button";
import { TextInput } from "@/widgets/velmora_text_field";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { WebLink } from "@/widgets/web_link";
import { Notes } from "../flow_parts";
import { RealNameLogic } from "./real_name_logic";

/**
 * One name for the toast, the title of the link and its text, so that the user is asked for the
 * very agreement that the link shows.
 */
const AGREEMENT = "人脸验证服务协议";
const FIELD = "block h-56 w-full bg-transparent text-16";

export const RealNamePage = observer(() => {
  // withoutCheck is a condition and a text at once: if it is not empty, it is drawn in place of
  // the agreement.
  const { realName, idCard, isAgree, canSubmit, withoutCheck, change, agree, verify } = useLogic(RealNameLogic);
  const confirm = () => {
    // Asked here as well as in the look of the button, so no dialog opens while canSubmit is
    // false, whatever the button does with a tap.
    if (!canSubmit) return;
    // With withoutCheck set there is no agreement on the page to tick, so asking for isAgree alone
    // would leave the user stuck.
    if (isAgree || withoutCheck) void navigator.openDialog(<AuthenticationTipsDialog onOk={verify.run} />);
    else VelmoraToast.show(`请先阅读《${AGREEMENT}》,并确认授权`);
  };
  return (
    <Page title="实名认证" isGrey>
      <div className="px-24">
        <Heading
          title="请填写实名认证信息"
          note={`手机号 ${formatPhoneNumber(find(ProfileController).userInfo?.phone ?? null)}`}
        />
        <div className="mt-20 mb-24 divide-y-[0.5px] divide-line rounded-12 bg-white px-16">
          <TextInput
            className={FIELD}
            placeholder="输入真实姓名"
            aria-label="真实姓名"
            autoComplete="off"
            maxLength={30}
            value={realName}
            onChange={(realName) => change({ realName })}
          />
          <TextInput
            className={FIELD}
            placeholder="输入身份证号码"
            aria-label="身份证号码"
            autoComplete="off"
            maxLength={18}
            filter={(text) => latin(text).replace(/[^0-9Xx]/g, "")}
            value={idCard}
            onChange={(idCard) => change({ idCard })}
          />
        </div>
        <ConfirmButtonView text="确定" enabled={canSubmit} onTap={confirm} />
        {withoutCheck ? (
          <p className="mt-16 text-12 leading-18 text-ink-soft">{withoutCheck}</p>
        ) : (
          <Agreement isGiven={isAgree} onTap={agree}>
            点击按钮，即您同意
            <WebLink title={AGREEMENT} url={EnvConfig.current.faceAgreementUrl}>{`《${AGREEMENT}》`}</WebLink>
            并确认授权
          </Agreement>
        )}
      </div>
      <Notes
        lines={[
          "按照法律法规要求，创建企业需要用户提供身份信息，请填写真实、有效的信息。",
          "实名认证后即可进入后续填写流程",
          "认证过程中请确保本人全程操作",
        ]}
      />
    </Page>
  );
});

export const RealNameBinding = binding(RealNamePage, RealNameLogic);
