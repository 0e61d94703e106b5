/**
 * Draws two numbered steps joined by a bar, which is coloured once the second is reached. The
 * titles serve as keys too, so they must differ.
 */
interface ProcessProps {
  titles: readonly [string, string];
  /** The second step is reached. */
  isSecond: boolean;
}

/** How far a way of two steps has been gone. */
export const ProcessView = ({ titles, isSecond }: ProcessProps) => (
  <ol className="relative mt-8 flex h-50 justify-center gap-70 text-12">
    <li
      aria-hidden="true"
      className={`absolute top-12 left-1/2 h-1 w-130 -translate-x-1/2 ${isSecond ? "bg-brand" : "bg-ground"}`}
    />
    {titles.map((title, at) => {
      // Once isSecond is true, both steps are coloured but only the second is the current one, as
      // Number(true) is 1.
      const isReached = at === 0 || isSecond;
      return (
        <li
          key={title}
          aria-current={at === Number(isSecond) ? "step" : undefined}
          className="relative flex flex-col items-center gap-6"
        >
          <span
            className={`flex size-24 items-center justify-center rounded-full text-14 font-medium text-white ${isReached ? "bg-brand-gradient" : "bg-[#D8D8D8]"}`}
          >
            {at + 1}
          </span>
          {title}
        </li>
      );
    })}
  </ol>
);
