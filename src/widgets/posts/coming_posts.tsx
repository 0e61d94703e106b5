/**
 * Draws five blank cards with four bars each. The bars and their margins add up to 110, which with
 * the padding of 14 fits a card's 136. Each string is also a React key, so no two may be equal.
 */
const BARS = ["h-18 w-120 mt-4", "h-12 w-180 mt-11", "h-20 w-220 mt-13 rounded-4", "h-20 w-100 mt-12 rounded-20"];

/** Cards without their words, where the first posts are on their way. */
export const ComingPosts = () => (
  <div
    className="pointer-events-none absolute inset-0 overflow-hidden bg-ground px-12"
    role="status"
    aria-label="加载中"
  >
    {[0, 1, 2, 3, 4].map((card) => (
      <div key={card} className="mt-14 h-136 rounded-12 bg-white px-14 pt-14">
        <div className="animate-late">
          {BARS.map((bar) => (
            <div key={bar} className={`rounded-2 bg-[#F5F5F7] ${bar}`} />
          ))}
        </div>
      </div>
    ))}
  </div>
);
