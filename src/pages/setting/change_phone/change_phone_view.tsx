/*
 * Draws the page for changing the number: the current one masked, a note on the quota that can be
 * closed, and the card for the new number and its code. The card works on the logic's form and
 * calls back for sending and saving. It is enabled by mayChange, so it stays off while the quota
 * is still loading.
 */
import { observer } from "mobx-react-lite";
import { S } from "@/common/l10n";
import { binding, useLogic } from "@/core/navigator_hooks";
import { mask } from "@/texts/text_utils";
import { Page } from "@/widgets/page";
import { PhoneCodeCard } from "@/widgets/phone_code/phone_code_card";
import { QuotaNote } from "@/widgets/quota_note";
import { ChangePhoneLogic } from "./change_phone_logic";

export const ChangePhonePage = observer(() => {
  const logic = useLogic(ChangePhoneLogic);
  // These values are read inside the observer, which is what redraws the page when the quota
  // arrives, the note is closed or the number changes.
  const { form, currentPhone, mayChange, isTipClosed, closeTips, onTapVerifyCode, save } = logic;
  return (
    <Page className="px-24">
      <header className="text-12 leading-18 text-ink-faint">
        <h1 className="mt-10 mb-8 text-24 leading-32 font-semibold text-ink">修改手机号</h1>
        <p>
          修改手机号码后，可以使用新手机号登录{S.current.app_name}
          ，聊天时“交换电话”功能的手机号会一同修改
        </p>
        <p className="mt-8">当前手机号:{currentPhone ? mask(currentPhone) : "未绑定"}</p>
        {!isTipClosed && (
          <div className="mt-12 flex min-h-30">
            <QuotaNote of={logic.quota} onClose={closeTips} />
          </div>
        )}
      </header>
      <div className="mt-12 *:px-0!">
        <PhoneCodeCard
          form={form}
          title="保存"
          enabled={mayChange}
          hasCountryCode
          onTapVerifyCode={onTapVerifyCode}
          onConfirm={save.run}
        />
      </div>
    </Page>
  );
});

export const ChangePhoneBinding = binding(ChangePhonePage, ChangePhoneLogic);
