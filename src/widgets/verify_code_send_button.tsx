import { type Ref, useEffect, useImperativeHandle, useState } from "react";
import { taskSigns } from "@/core/task";
import { S } from "@/generated/l10n";

/** For owners that asked for a code by themselves: `ref.current?.start()`. */
export interface VerifyCodeSend {
  start(): void;
}

interface SendButtonProps {
  seconds?: number;
  /** Asks for the code; true starts the countdown. */
  onTap: () => Promise<boolean>;
  ref?: Ref<VerifyCodeSend>;
}

/** Asks for a text message code, then counts down until another may be asked for. */
export function VerifyCodeSendButton({ seconds = 60, onTap, ref }: SendButtonProps) {
  const [isAsking, setAsking] = useState(false);
  const [end, setEnd] = useState<number | null>(null);
  const [left, setLeft] = useState(0);

  const start = () => {
    setLeft(seconds);
    setEnd(Date.now() + seconds * 1000);
  };
  useImperativeHandle(ref, () => ({ start }));

  // Counts toward a moment, so that it is right again after the page was covered or the phone slept.
  useEffect(() => {
    if (end === null) return;
    const tick = () => {
      const rest = Math.max(0, Math.round((end - Date.now()) / 1000));
      setLeft(rest);
      if (rest === 0) clearInterval(timer);
    };
    const timer = setInterval(tick, 1000);
    tick();
    return () => clearInterval(timer);
  }, [end]);

  const ask = async () => {
    setAsking(true);
    try {
      if (await onTap()) start();
    } catch (error) {
      taskSigns.failed(error);
    } finally {
      setAsking(false);
    }
  };

  const { get_verify_code, resend_verify_code, leave_some_times } = S.current;
  const label = end === null ? get_verify_code : left === 0 ? resend_verify_code : `${leave_some_times}${left}s`;
  return (
    <button
      type="button"
      disabled={isAsking || left > 0}
      aria-busy={isAsking}
      className="relative h-24 w-84 shrink-0 rounded-24 border-[0.5px] border-brand bg-[#FFEEEE] text-11 text-brand tabular-nums before:absolute before:-inset-10"
      onClick={ask}
    >
      {label}
    </button>
  );
}
