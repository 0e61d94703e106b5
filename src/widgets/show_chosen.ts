/** Brings what was chosen before to the middle of what scrolls, whose children are placed by it (`relative`). */
export function showChosen(scroller: HTMLElement, selector = "[aria-pressed=true]") {
  const chosen = scroller.querySelector<HTMLElement>(selector);
  if (chosen) scroller.scrollTop = chosen.offsetTop - (scroller.clientHeight - chosen.offsetHeight) / 2;
}
