/**
 * Draws four white cards with grey bars that fill the nearest positioned ancestor and let clicks
 * through. Screen readers get one status label for the whole. Each entry here is the top margin
 * and width of one bar, and also its React key, so no two may be equal.
 */
const LINES = ["mt-18 w-180", "mt-6 w-140", "mt-14 w-120", "mt-18 w-240"];
const BAR = "h-12 rounded-4 bg-[#F5F5F7]";

/** Cards without their words, where the first talents are on their way. */
export const ComingTalents = () => (
  <div
    className="pointer-events-none absolute inset-0 overflow-hidden bg-ground px-17"
    role="status"
    aria-label="加载中"
  >
    {[0, 1, 2, 3].map((card) => (
      <div key={card} className="mt-14 h-188 rounded-8 bg-white p-18">
        <div className="animate-late">
          <div className="flex items-center gap-8">
            <div className="size-42 rounded-full bg-[#F5F5F7]" />
            <div>
              <div className={`w-80 ${BAR}`} />
              <div className={`mt-10 w-160 ${BAR}`} />
            </div>
          </div>
          {LINES.map((line) => (
            <div key={line} className={`${BAR} ${line}`} />
          ))}
        </div>
      </div>
    ))}
  </div>
);
