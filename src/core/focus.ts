/** Remembers the focused element, to focus it again later: with a focus ring only if it has one now. */
export function keepFocus() {
  const element = document.activeElement as HTMLElement | null;
  const focusVisible = element?.matches(":focus-visible") ?? false;
  return { element, giveBack: () => element?.focus({ preventScroll: true, focusVisible }) };
}

/** Call the result later: if the focused button has gone by then, its page takes the focus. */
export function keepFocusOnPage(): () => void {
  const element = globalThis.document?.activeElement;
  const page = element?.closest<HTMLElement>("[data-page]");
  return () => {
    const isLost = !element?.isConnected && document.activeElement === document.body;
    if (isLost) page?.focus({ preventScroll: true });
  };
}
