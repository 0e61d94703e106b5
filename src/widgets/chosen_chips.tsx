import { VelmoraImage } from "./velmora_image";

interface Choice {
  name: string | null;
  /** Without it the choice is settled. */
  onRemove?: () => void;
}

/** What has been chosen so far, the newest in sight. A tap takes a choice back. */
export const ChosenChips = ({ choices }: { choices: readonly Choice[] }) => (
  <div ref={(row) => row?.scrollTo({ left: row.scrollWidth })} className="flex gap-8 scrolls-x">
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
