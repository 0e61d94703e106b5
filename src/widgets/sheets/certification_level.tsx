/*
 * Lets the user choose levels of one certificate while keeping to the limit that holds for all
 * certificates together. Taps change only the state in here; the 确定 button hands the chosen levels
 * back through layer.close.
 */
import { useState } from "react";
import { useLayer } from "@/core/navigator_hooks";
import type { DefaultModel } from "@/model/default_model";
import { MOST_CERTIFICATES, tellMostCertificates } from "@/widgets/sheets/certificates";
import { afterTap } from "../after_tap";
import { Chip } from "../chip";
import { VelmoraLongButton } from "../velmora_long_button";
import { TitledSheet } from "./titled_sheet";

interface Props {
  /** Certificates chosen already, those of this one included. */
  count: number;
  chosen: DefaultModel[];
  levels: DefaultModel[];
}

export function CertificationLevel({ count, chosen: before, levels }: Props) {
  const layer = useLayer();
  const [chosen, setChosen] = useState(before);
  // Chosen outside this certificate, and untouched by taps in here. With a count of 18, 3 of them
  // from here, 15 are elsewhere, which leaves 20 - 15 = 5 for these levels.
  const elsewhere = count - before.length;

  const toggle = (level: DefaultModel) => {
    // Levels are told apart by code. A falsy result leaves the choice as it was and shows the
    // limit; an empty array is truthy and would be taken as a choice of none.
    const after = afterTap(chosen, level, MOST_CERTIFICATES - elsewhere, ({ code }) => code);
    if (after) setChosen(after);
    else tellMostCertificates();
  };

  return (
    <TitledSheet
      title="证书等级"
      isLeft
      height={314}
      footer={<VelmoraLongButton title="确定" onPressed={() => layer.close(chosen)} />}
    >
      <div className="flex flex-wrap gap-x-16 gap-y-14">
        {levels.map((level) => (
          <Chip
            key={level.code}
            text={level.name}
            isChosen={chosen.some(({ code }) => code === level.code)}
            onTap={() => toggle(level)}
          />
        ))}
      </div>
    </TitledSheet>
  );
}
