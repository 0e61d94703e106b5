import { useState } from "react";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_view";
import type { DefaultModel } from "@/model/default_model";
import { Wheel } from "./wheel";
import { WheelSheet } from "./wheel_sheet";

interface SingleRollerProps {
  title: string;
  /** The wheel opens on it when it is one of the items. */
  current: DefaultModel | null;
  items: readonly DefaultModel[];
}

/** Picks one of the items. */
export const singleRollerDialog = (
  title: string,
  current: DefaultModel | null,
  items: readonly DefaultModel[],
): Promise<DefaultModel | null> => navigator.openSheet(<SingleRoller title={title} current={current} items={items} />);

function SingleRoller({ title, current, items }: SingleRollerProps) {
  const layer = useLayer();
  const [at, setAt] = useState(current ? Math.max(0, items.indexOf(current)) : 0);
  return (
    <WheelSheet title={title} onConfirm={() => layer.close(items[at])}>
      <Wheel label={title} items={items.map(({ name }) => name ?? "")} index={at} onChange={setAt} />
    </WheelSheet>
  );
}
