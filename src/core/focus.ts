/**
 * What has the focus now, and how it gets it back: with a ring only if it has one now. Who taps a button, types on the page
 * that opens and goes back has pressed keys without seeing any.
 */
export function keepFocus() {
  const element = document.activeElement as HTMLElement | null;
  const focusVisible = element?.matches(":focus-visible") ?? false;
  return { element, giveBack: () => element?.focus({ preventScroll: true, focusVisible }) };
}
