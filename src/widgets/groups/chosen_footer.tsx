/*
 * Shows what is chosen as removable chips with a count, above a clear button and a confirm button.
 * It keeps no state: `onRemove` hands back the very object taken from `chosen`, and the chips
 * change only when the caller passes a new list.
 */
import { ChosenChips } from "../chosen_chips";
import { Fold } from "../fold";
import { quietLook, VelmoraLongButton } from "../velmora_long_button";

interface FooterProps<T> {
  chosen: readonly T[];
  /**
   * Only printed after the slash, as in 2/3; the limit itself is kept by whoever owns the list.
   */
  most: number;
  onRemove: (choice: T) => void;
  /** With it all can be taken back at once. */
  onClear?: () => void;
  confirmText: string;
  onConfirm: () => void;
}

/** Below several things to choose from: how many are chosen, which ones, and what confirms them. */
export function ChosenFooter<T extends { name: string | null }>({
  chosen,
  most,
  onRemove,
  onClear,
  confirmText,
  onConfirm,
}: FooterProps<T>) {
  // Folds the chips and the clear button together. The confirm button does not depend on it, so an
  // empty choice can be confirmed too.
  const isAny = chosen.length > 0;
  return (
    <div className="border-t-[0.5px] border-line px-24 py-12">
      <Fold isOpen={isAny}>
        <div className="flex h-42 items-start gap-12">
          <span className="shrink-0 text-14 leading-30">
            已选：<span className="text-brand">{chosen.length}</span>/{most}
          </span>
          <ChosenChips choices={chosen.map((choice) => ({ name: choice.name, onRemove: () => onRemove(choice) }))} />
        </div>
      </Fold>
      <div className="flex">
        {onClear && (
          <Fold isOpen={isAny} isSideways>
            <div className="w-102 pr-12">
              <VelmoraLongButton title="清除" {...quietLook} onPressed={onClear} />
            </div>
          </Fold>
        )}
        <VelmoraLongButton title={confirmText} className="min-w-0 flex-1" onPressed={onConfirm} />
      </div>
    </div>
  );
}
