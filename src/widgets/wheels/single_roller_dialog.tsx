/*
 * Shows a list of items on one wheel in a sheet and resolves with the item on the chosen row. Only
 * the row's place is kept as state; the item is looked up in `items` on confirming.
 */
import { useState } from "react";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_hooks";
import type { DefaultModel } from "@/model/default_model";
import { Wheel } from "./wheel";
import { WheelSheet } from "./wheel_sheet";

interface SingleRollerProps {
  title: string;
  /** The wheel opens on the item with its code, whoever made the record. */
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
  // Compared by code, since `current` may be another object than the one in the list.
  const opening = items.findIndex(({ code }) => code === current?.code);
  // Without a match `findIndex` gives -1, and the wheel opens on the first row.
  const [at, setAt] = useState(Math.max(0, opening));
  return (
    <WheelSheet title={title} onConfirm={() => layer.close(items[at])}>
      <Wheel label={title} items={items.map(({ name }) => name ?? "")} index={at} onChange={setAt} />
    </WheelSheet>
  );
}
