import { useLayoutEffect, useRef } from "react";
import { VelmoraImage } from "./velmora_image";

interface Choice {
  name: string | null;
  /** Without it the choice is settled. */
  onRemove?: () => void;
}

/** What has been chosen so far, the newest in sight. A tap takes a choice back, and the others stay where they are. */
export function ChosenChips({ choices }: { choices: readonly Choice[] }) {
  const row = useRef<HTMLDivElement>(null);
  const shown = useRef<readonly (string | null)[]>([]);
  useLayoutEffect(() => {
    const names = choices.map(({ name }) => name);
    const newest = names.findIndex((name) => !shown.current.includes(name));
    shown.current = names;
    if (newest < 0) return;
    const { offsetLeft, offsetWidth } = row.current!.children[newest] as HTMLElement;
    row.current!.scrollTo({ left: offsetLeft - (row.current!.clientWidth - offsetWidth) / 2 });
  });
  return (
    <div ref={row} className="relative flex gap-8 scrolls-x">
      {choices.map(({ name, onRemove }, at) => (
        <button
          key={at}
          type="button"
          disabled={!onRemove}
          aria-label={onRemove && `取消${name}`}
          className="flex h-30 shrink-0 items-center gap-3 rounded-15 bg-brand/10 px-12 text-12 text-brand"
          onClick={() => onRemove?.()}
        >
          {name}
          {onRemove && <VelmoraImage source="assets/chat/chat_list_x.svg" width={13} height={13} />}
        </button>
      ))}
    </div>
  );
}
