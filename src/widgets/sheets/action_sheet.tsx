/*
 * Offers a few actions in a sheet and gives back the one tapped. chooseAction opens ActionSheet
 * through navigator, and the value passed to layer.close becomes its answer.
 */
import { navigator } from "@/core/navigator";
import { LayerTitle, useLayer } from "@/core/navigator_hooks";

/**
 * Shown from top to bottom in this order. The texts serve as React keys, so those of one sheet
 * must differ.
 */
type Actions<T> = readonly (readonly [action: T, text: string])[];

/** What can be done with something, as a phone offers it; null when nothing is to be. */
export const chooseAction = <T extends string>(title: string, actions: Actions<T>): Promise<T | null> =>
  navigator.openSheet<T>(<ActionSheet title={title} actions={actions} />);

function ActionSheet<T extends string>({ title, actions }: { title: string; actions: Actions<T> }) {
  const layer = useLayer();
  // Makes the button for an action and the one for 取消 alike; the latter closes with null, so
  // callers must expect null besides their own actions.
  const entry = (action: T | null, text: string, look: string) => (
    <button
      key={text}
      type="button"
      className={`block h-50 w-full text-14 presses-row ${look}`}
      onClick={() => layer.close(action)}
    >
      {text}
    </button>
  );
  return (
    <div className="sheet-panel px-8 pb-[max(env(safe-area-inset-bottom,0px),calc(8*var(--spacing)))]">
      <LayerTitle className="sr-only">{title}</LayerTitle>
      <div className="overflow-hidden rounded-14 bg-[#F8F8F8]">
        {actions.map(([action, text]) => entry(action, text, "border-[#DFDFDF] not-first:border-t-[0.5px]"))}
      </div>
      <div className="mt-8 overflow-hidden rounded-14 bg-white">{entry(null, "取消", "text-[#037AFF]")}</div>
    </div>
  );
}
