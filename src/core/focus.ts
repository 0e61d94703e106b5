/**
 * What has the focus now, and how it gets it back: with a ring only if it has one now. Who taps a button, types on the page
 * that opens and goes back has pressed keys without seeing any.
 */
export function keepFocus() {
  const element = document.activeElement as HTMLElement | null;
  const focusVisible = element?.matches(":focus-visible") ?? false;
  return { element, giveBack: () => element?.focus({ preventScroll: true, focusVisible }) };
}

/** The focus stays on the page when the button that has it goes with what it has done. */
export function keepFocusOnPage(): () => void {
  const element = globalThis.document?.activeElement;
  const page = element?.closest<HTMLElement>("[data-page]");
  return () => {
    const isLost = !element?.isConnected && document.activeElement === document.body;
    if (isLost) page?.focus({ preventScroll: true });
  };
}
