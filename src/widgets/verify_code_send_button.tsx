import { type Ref, useEffect, useImperativeHandle, useState } from "react";
import { S } from "@/common/l10n";
import { taskFeedback } from "@/core/task";

/** For owners that asked for a code by themselves: `ref.current?.start()`. */
export interface VerifyCodeSend {
  start(): void;
}

interface SendButtonProps {
  seconds?: number;
  /** Asks for the code; true starts the countdown. */
  onTap: () => Promise<boolean>;
  /** When a code was sent before the button was there: the countdown goes on. */
  sentAt?: number;
  ref?: Ref<VerifyCodeSend>;
}

/** Asks for a text message code, then counts down until another may be asked for. */
export function VerifyCodeSendButton({ seconds = 60, onTap, sentAt, ref }: SendButtonProps) {
  const [isAsking, setAsking] = useState(false);
  const [since, setSince] = useState(sentAt);
  const [now, setNow] = useState(Date.now);
  // Counts from a moment, so that it is right again after the page was covered or the phone slept.
  const left = since === undefined ? 0 : Math.max(0, seconds - Math.round((now - since) / 1000));
  const isCounting = left > 0;

  const start = () => {
    setSince(Date.now());
    setNow(Date.now());
  };
  useImperativeHandle(ref, () => ({ start }));

  useEffect(() => {
    if (!isCounting) return;
    const tick = () => setNow(Date.now());
    const timer = setInterval(tick, 1000);
    tick();
    return () => clearInterval(timer);
  }, [isCounting]);

  const ask = async () => {
    setAsking(true);
    try {
      if (await onTap()) start();
    } catch (error) {
      taskFeedback.failed(error);
    } finally {
      setAsking(false);
    }
  };

  const { get_verify_code, resend_verify_code, leave_some_times } = S.current;
  const label = since === undefined ? get_verify_code : left === 0 ? resend_verify_code : `${leave_some_times}${left}s`;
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
