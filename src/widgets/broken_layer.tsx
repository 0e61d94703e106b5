/*
 * Replaces a broken layer's content with two ways out: leave it, or have the layer restart itself.
 * What leaving means depends on where the layer stands in the navigator's list.
 */
import { ProfileController } from "@/controller/profile_controller";
import type { Layer } from "@/core/layer";
import { find, navigator } from "@/core/navigator";

/** Stands in place of a page, sheet or dialog in which something went wrong. */
export function BrokenLayer({ layer }: { layer: Layer }) {
  // Compares with the first layer, so this holds for the bottom one even while others lie above
  // it.
  const isOnlyOne = navigator.layers[0] === layer;
  // The bottom layer has nothing beneath it to return to, so leaving it logs the user out; a
  // higher one is closed.
  const leave = () => (isOnlyOne ? find(ProfileController).loginOut() : layer.close());
  return (
    <div className="flex h-full min-h-200 min-w-260 flex-col items-center justify-center gap-20 rounded-12 bg-white p-24">
      <p className="text-15 text-ink-soft">页面出了点问题</p>
      <div className="flex gap-12 text-14">
        <button type="button" className="h-36 rounded-36 border border-ink-faint px-24 text-ink-soft" onClick={leave}>
          {isOnlyOne ? "重新登录" : "返回"}
        </button>
        <button
          type="button"
          className="h-36 rounded-36 border border-brand px-24 text-brand"
          onClick={() => layer.restart()}
        >
          再试一次
        </button>
      </div>
    </div>
  );
}
