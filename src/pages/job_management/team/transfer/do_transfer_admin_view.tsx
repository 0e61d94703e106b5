/*
 * Draws the last step of the transfer: the user's own number, a field for the code with the button
 * that sends one, and the button that confirms. Submitting the field and pressing the long button
 * run the same task, so the test for an empty code holds for both.
 */
import { observer } from "mobx-react-lite";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { mask } from "@/texts/text_utils";
import { Heading } from "@/widgets/heading";
import { Page } from "@/widgets/page";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { verifyCodeField } from "@/widgets/velmora_text_field";
import { VerifyCodeSendButton } from "@/widgets/verify_code_send_button";
import { DoTransferAdminLogic } from "./do_transfer_admin_logic";

export const DoTransferAdminPage = observer(() => {
  const logic = useLogic(DoTransferAdminLogic);
  // Missing while there is no user info; the line then stays blank. Otherwise the number goes
  // through `mask` before it is shown.
  const phone = find(ProfileController).userInfo?.phone;
  return (
    <Page isGrey className="px-24">
      <Heading title="转让管理员" note="为了您的账号安全，需要通过手机号码来验证您的身份。" />
      <div className="mt-24 mb-32 rounded-12 bg-white px-16 *:flex *:h-52 *:items-center *:gap-8">
        <p className="text-16">{phone && mask(phone)}</p>
        <div className="border-t-[0.5px] border-line">
          {verifyCodeField({
            value: logic.code,
            onChange: setter(logic, "code"),
            onSubmitted: logic.confirm.run,
            autofocus: true,
          })}
          <VerifyCodeSendButton onTap={logic.send} />
        </div>
      </div>
      <VelmoraLongButton title="确定转让" onPressed={logic.confirm.run} />
    </Page>
  );
});

/**
 * Ties the page to the logic that sends and confirms the code.
 */
export const DoTransferAdminBinding = binding(DoTransferAdminPage, DoTransferAdminLogic);
