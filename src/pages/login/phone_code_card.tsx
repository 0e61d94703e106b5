/*
 * Shows a PhoneCodeForm and passes what is typed back into it. Values, error and the state of the
 * button all come from the form, so setPhone or setCode changes it and the observer draws again.
 * Sending a code and confirming are left to the page.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { asset } from "@/assets";
import { S } from "@/generated/l10n";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { phoneField, verifyCodeField } from "@/widgets/velmora_text_field";
import { VerifyCodeSendButton } from "@/widgets/verify_code_send_button";
import type { PhoneCodeForm } from "./phone_code_form";

interface PhoneCodeCardProps {
  form: PhoneCodeForm;
  /**
   * Its promise tells the send button whether a code is on its way.
   */
  onTapVerifyCode: () => Promise<boolean>;
  /**
   * Handed to the button only while isSend holds, which asks for a valid phone and any code at
   * all. With a length of 6, "123" lights it, so the page still has to call check.
   */
  onConfirm: () => void;
  /** Runs when a field is left: a page may check it at once. */
  onLeave?: (field: "phone" | "code") => void;
}

/** The card with a phone number and its code, what is wrong with them, and the button that sends them. */
export const PhoneCodeCard = observer(({ form, onTapVerifyCode, onConfirm, onLeave }: PhoneCodeCardProps) => (
  <>
    <div className="rounded-12 bg-white px-16">
      <Row onLeave={() => onLeave?.("phone")}>{phoneField({ value: form.phone, onChange: form.setPhone })}</Row>
      <Row onLeave={() => onLeave?.("code")}>
        {verifyCodeField({ value: form.code, onChange: form.setCode })}
        <VerifyCodeSendButton onTap={onTapVerifyCode} />
      </Row>
    </div>
    <p role="alert" className="flex h-36 items-center gap-4 px-16 text-12 text-brand">
      {form.errorString && (
        <>
          <img src={asset("assets/images/error.svg")} alt="" className="size-14" />
          {form.errorString}
        </>
      )}
    </p>
    <VelmoraLongButton
      title={S.current.confirm}
      enabled={form.isSend}
      onPressed={form.isSend ? onConfirm : undefined}
    />
  </>
));

/**
 * React's onBlur bubbles, so the row hears its field being left, and also focus moving from the
 * code to the send button beside it.
 */
const Row = ({ children, onLeave }: { children: ReactNode; onLeave: () => void }) => (
  <div role="group" className="flex h-52 items-center gap-8 border-b border-line last:border-0" onBlur={onLeave}>
    {children}
  </div>
);
