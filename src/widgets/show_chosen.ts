/** Brings what was chosen before to the middle of what scrolls, whose children are placed by it (`relative`). */
export function showChosen(
  scroller: HTMLElement,
  selector = "[aria-pressed=true]",
  behavior: ScrollBehavior = "instant",
) {
  const chosen = scroller.querySelector<HTMLElement>(selector);
  if (!chosen) return;
  const top = chosen.offsetTop - (scroller.clientHeight - chosen.offsetHeight) / 2;
  scroller.scrollTo({ top, behavior });
}
