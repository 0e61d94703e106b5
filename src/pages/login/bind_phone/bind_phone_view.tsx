import { observer } from "mobx-react-lite";
import { S } from "@/common/l10n";
import { binding, useLogic } from "@/core/navigator_hooks";
import { Page } from "@/widgets/page";
import { PhoneCodeCard } from "@/widgets/phone_code/phone_code_card";
import { BindPhoneLogic } from "./bind_phone_logic";

export const BindPhonePage = observer(() => {
  const logic = useLogic(BindPhoneLogic);
  return (
    <Page isGrey className="px-24">
      <h1 className="mt-20 text-24 font-bold">{S.current.bind_phone}</h1>
      <p className="mt-8 mb-28 text-13 text-ink-faint">{S.current.bind_phone_tips}</p>
      <PhoneCodeCard
        form={logic.form}
        onTapVerifyCode={logic.onTapVerifyCode}
        onConfirm={logic.bind.run}
        checksOnLeaving
      />
    </Page>
  );
});

export const BindPhoneBinding = binding(BindPhonePage, BindPhoneLogic);
