import { observer } from "mobx-react-lite";
import { type FocusEvent, type ReactNode, useRef } from "react";
import { asset } from "@/assets";
import { S } from "@/common/l10n";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { phoneField, verifyCodeField } from "@/widgets/velmora_text_field";
import { VerifyCodeSendButton } from "@/widgets/verify_code_send_button";
import type { PhoneCodeForm } from "./phone_code_form";

interface PhoneCodeCardProps {
  form: PhoneCodeForm;
  onTapVerifyCode: () => Promise<boolean>;
  onConfirm: () => void;
  /** Of the button that confirms. */
  title?: string;
  enabled?: boolean;
  /** Says what is wrong with a field as soon as it is left. */
  checksOnLeaving?: boolean;
  /** Says for which country's numbers the field is. */
  hasCountryCode?: boolean;
}

/** The card with a phone number and its code, what is wrong with them, and the button that sends them. */
export const PhoneCodeCard = observer(
  ({
    form,
    title = S.current.confirm,
    enabled = true,
    checksOnLeaving,
    hasCountryCode,
    ...act
  }: PhoneCodeCardProps) => {
    const codeField = useRef<HTMLInputElement | HTMLTextAreaElement>(null);
    const askForCode = async () => {
      const isOnItsWay = await act.onTapVerifyCode();
      if (isOnItsWay) codeField.current?.focus();
      return isOnItsWay;
    };
    const isReady = enabled && form.isSend;
    const sentAt = form.sent?.phone === form.phone ? form.sent.sentAt : undefined;
    const confirm = isReady ? act.onConfirm : undefined;
    return (
      <>
        <div className="rounded-12 bg-white px-16">
          <Row onFocus={checksOnLeaving && form.clearError} onBlur={checksOnLeaving && form.checkPhone}>
            {hasCountryCode && <span className="shrink-0 border-r border-line pr-10 text-14 text-ink-faint">+86</span>}
            {phoneField({ value: form.phone, onChange: form.setPhone, onSubmitted: confirm, autofoucs: !form.sent })}
          </Row>
          <Row onBlur={checksOnLeaving && form.check}>
            {verifyCodeField({
              value: form.code,
              onChange: form.setCode,
              onSubmitted: confirm,
              codeFocus: codeField,
              autofocus: !!form.sent,
            })}
            <VerifyCodeSendButton
              key={sentAt} // the countdown is one number's: another may be sent a code at once
              onTap={askForCode}
              sentAt={sentAt}
            />
          </Row>
        </div>
        <p role="alert" className="flex h-36 shrink-0 items-center gap-4 px-16 text-12 text-brand">
          {form.errorString && (
            <>
              <img src={asset("assets/images/error.svg")} alt="" className="size-14" />
              {form.errorString}
            </>
          )}
        </p>
        <VelmoraLongButton title={title} enabled={isReady} onPressed={confirm} />
      </>
    );
  },
);

interface RowProps {
  children: ReactNode;
  onFocus?: (() => void) | false;
  onBlur?: (() => void) | false;
}

/** Only the text field of a row counts as coming to it and leaving it. */
const Row = ({ children, onFocus, onBlur }: RowProps) => {
  const ofField = (act: RowProps["onFocus"]) => (event: FocusEvent) => {
    if (act && event.target instanceof HTMLInputElement) act();
  };
  return (
    <div
      role="group"
      className="flex h-52 items-center gap-8 border-b border-line last:border-0"
      onFocus={ofField(onFocus)}
      onBlur={ofField(onBlur)}
    >
      {children}
    </div>
  );
};
