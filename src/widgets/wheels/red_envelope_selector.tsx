import { useState } from "react";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_hooks";
import { TitledSheet } from "../sheets/titled_sheet";
import { ConfirmButtonView } from "../velmora_long_button";
import { Wheel } from "./wheel";

interface RedEnvelopeProps {
  /** The ruler opens on it, or on the first amount when it isn't offered. */
  current: number;
  amounts: readonly number[];
}

/** Picks the whole yuan of a sign-in red envelope on a ruler. */
export const redEnvelopeSelector = (current: number, amounts: readonly number[]): Promise<number | null> =>
  navigator.openSheet(<RedEnvelopeSheet current={current} amounts={amounts} />);

function RedEnvelopeSheet({ current, amounts }: RedEnvelopeProps) {
  const layer = useLayer();
  const [at, setAt] = useState(Math.max(0, amounts.indexOf(current)));
  return (
    <TitledSheet
      title="签到红包（单位：元）"
      isLeft
      footer={<ConfirmButtonView text="确认" onTap={() => layer.close(amounts[at])} />}
    >
      <div className="-mx-24 mb-8 flex h-80 [mask-image:linear-gradient(90deg,transparent,black_15%_85%,transparent)]">
        <Wheel label="金额" items={amounts.map(String)} index={at} onChange={setAt} rowSize={30} size={375} isRuler>
          {(amount, isChosen) => <Tick amount={amount} isChosen={isChosen} />}
        </Wheel>
      </div>
    </TitledSheet>
  );
}

/** Every fifth tick is long and carries its amount, as the chosen one does. */
function Tick({ amount, isChosen }: { amount: string; isChosen: boolean }) {
  const isLong = Number(amount) % 5 === 0;
  return (
    <span
      className={`flex h-full flex-col items-center text-14 ${isChosen ? "font-bold text-brand" : "text-ink-faint"}`}
    >
      <span className={`w-2 bg-current ${isLong ? "mb-5 h-24" : "mb-14 h-15"}`} />
      {(isLong || isChosen) && amount}
    </span>
  );
}
