import { type ReactNode, useEffect } from "react";

/** The icons of the phone's status bar. */
export enum SystemColor {
  /** Dark, for light pages. */
  black = "black",
  /** Light, for dark or coloured headers. */
  white = "white",
}

const BEHIND = { [SystemColor.black]: "#F5F5F5", [SystemColor.white]: "#F32E2E" };

/** What the pages in sight ask for; the newest decides. */
let asked: readonly { behind: string }[] = [];
const ask = (next: typeof asked) => {
  asked = next;
  const colour = asked.at(-1)?.behind ?? BEHIND[SystemColor.black];
  document.querySelector('meta[name="theme-color"]')?.setAttribute("content", colour);
};

interface Props {
  color: SystemColor;
  /** The page's colour at its top: by that the system chooses the icons. */
  behind?: string;
  children: ReactNode;
}

/** Sets the status bar for as long as its page is shown. */
export function SystemStateBar({ color, behind = BEHIND[color], children }: Props) {
  useEffect(() => {
    const entry = { behind };
    ask([...asked, entry]);
    return () => ask(asked.filter((other) => other !== entry));
  }, [behind]);
  return children;
}
