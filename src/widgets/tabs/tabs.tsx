import { Tabs as Base } from "@base-ui/react/tabs";
import {
  Activity,
  Children,
  createContext,
  type ReactElement,
  type ReactNode,
  useCallback,
  useContext,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { ErrorBoundary } from "@/core/error_boundary";
import { navigator } from "@/core/navigator";
import { FailedList } from "../no_data_widget";
import { unit } from "../unit";
import { SwipePages } from "./swipe_pages";

interface Choice {
  index: number;
  choose: (index: number) => void;
}
const ChoiceContext = createContext<Choice>({ index: 0, choose: () => {} });

interface TabsProps {
  /** Controlled; without it the tabs keep their own state. */
  index?: number;
  onChanged?: (index: number) => void;
  /** Contains a `TabRow` and `TabPages`, at any depth. */
  children: ReactNode;
}

export function Tabs({ index: given, onChanged, children }: TabsProps) {
  const [own, setOwn] = useState(0);
  const index = given ?? own;
  const choose = (index: number) => {
    setOwn(index);
    onChanged?.(index);
  };
  return (
    <Base.Root value={index} onValueChange={choose} className="contents">
      <ChoiceContext value={{ index, choose }}>{children}</ChoiceContext>
    </Base.Root>
  );
}

const looks = {
  dark: "px-12 text-ink-faint transition-colors data-active:font-semibold data-active:text-ink",
  red: "px-12 text-ink-faint transition-colors data-active:font-medium data-active:text-brand",
  white: "px-12 text-white/60 transition-colors data-active:text-white",
  /** In place of a page's title. */
  title:
    "px-10 font-semibold text-ink-faint transition-[font-size] duration-200 data-active:text-18 data-active:text-ink",
  /** On a coloured header. */
  heading: "px-10 font-medium transition-[font-size] duration-200 data-active:text-22",
  /** Many in a row that does not scroll: the chosen one alone is large. */
  narrow:
    "px-2 text-ink-soft transition-[font-size] duration-200 data-active:text-16 data-active:font-medium data-active:text-ink",
  /** Icons over their names, at the foot of the screen. */
  icons: "text-[#B9B9B9] data-active:text-brand",
  chips:
    "isolate mr-8 px-14 before:absolute before:inset-x-0 before:inset-y-9 before:-z-1 before:rounded-13 before:border before:border-ground before:bg-ground data-active:text-brand data-active:before:border-brand data-active:before:bg-brand/10",
};

const isText = (title: ReactNode) => typeof title === "string";

interface TabRowProps {
  titles: readonly ReactNode[];
  look?: keyof typeof looks;
  fontSize?: number;
  /** The tabs share the width; otherwise they are as wide as their text, and scroll. */
  isStretched?: boolean;
  /** A short bar under the selected tab. */
  hasBar?: boolean;
  /** A tap on the selected tab. */
  onTapAgain?: (index: number) => void;
  className?: string;
}

/** The tab bar. */
export function TabRow({
  titles,
  look = "dark",
  fontSize = 15,
  isStretched = false,
  hasBar = false,
  onTapAgain,
  className = "",
}: TabRowProps) {
  const { index } = useContext(ChoiceContext);
  const row = useRef<HTMLDivElement>(null);
  const isPlaced = useRef(false);
  /** Scrolls the selected tab to the middle. */
  const place = useCallback(
    (behavior: ScrollBehavior) => {
      const { clientWidth, children } = row.current!;
      const tab = children[index] as HTMLElement | undefined;
      if (tab) row.current!.scrollTo({ left: tab.offsetLeft - (clientWidth - tab.offsetWidth) / 2, behavior });
    },
    [index],
  );
  useLayoutEffect(() => {
    const behavior = isPlaced.current ? "smooth" : "instant";
    isPlaced.current = true;
    if (index === 0 && behavior === "instant") return; // already there: measuring would cost a layout
    place(behavior);
  }, [index, place]);
  return (
    <Base.List
      ref={row}
      className={`relative flex shrink-0 scrolls-x ${className}`}
      onTransitionEnd={({ propertyName }) => propertyName === "font-size" && place("smooth")}
      style={{ fontSize: unit(fontSize) }}
    >
      {titles.map((title, at) => (
        <Base.Tab
          key={at}
          value={at}
          className={`relative min-h-44 max-w-full shrink-0 overflow-x-clip whitespace-nowrap -outline-offset-2 ${isText(title) ? "text-ellipsis" : ""} ${isStretched ? "flex-1" : ""} ${looks[look]}`}
          onClick={() => at === index && onTapAgain?.(at)}
        >
          {title}
        </Base.Tab>
      ))}
      {hasBar && (
        <Base.Indicator
          className="absolute bottom-4 h-3 w-28 -translate-x-1/2 rounded-full bg-brand-gradient transition-[left] duration-250 ease-out"
          style={{ left: "calc(var(--active-tab-left) + var(--active-tab-width) / 2)" }}
        />
      )}
    </Base.List>
  );
}

interface TabPagesProps {
  /** Pages can be swiped. */
  swipes?: boolean;
  /** One for each tab. Mounted when first shown, and then kept with its state. */
  children: ReactNode;
}

export function TabPages({ swipes = false, children }: TabPagesProps) {
  const { index, choose } = useContext(ChoiceContext);
  const pages = Children.map(children, (page) => page && <TabPage>{page}</TabPage>);
  return (
    <Base.Panel value={index} className="flex min-h-0 flex-1 flex-col outline-none">
      {swipes ? (
        <SwipePages index={index} onChanged={choose}>
          {pages}
        </SwipePages>
      ) : (
        <KeptPages index={index}>{pages}</KeptPages>
      )}
    </Base.Panel>
  );
}

/** An error on one tab leaves the others usable. */
const TabPage = ({ children }: { children: ReactNode }) => (
  <ErrorBoundary
    onError={(error) => navigator.onBroken(error)}
    fallback={(retry) => <FailedList message="页面出了点问题" onRetry={retry} />}
  >
    {children}
  </ErrorBoundary>
);

function KeptPages({ index, children }: { index: number; children: ReactNode }) {
  const pages = Children.toArray(children) as ReactElement[];
  const chosen = pages[index]?.key;
  const [seen, setSeen] = useState<ReadonlySet<unknown>>(new Set());
  if (chosen && !seen.has(chosen)) setSeen(new Set([...seen, chosen]));
  return pages.map(
    (page) =>
      seen.has(page.key) && (
        <Activity key={page.key} mode={page.key === chosen ? "visible" : "hidden"}>
          <div className="relative flex min-h-0 flex-1 flex-col">{page}</div>
        </Activity>
      ),
  );
}
