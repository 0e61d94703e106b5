/** Two fingers have enlarged the page: what opens above it may lie beside the part that can be seen. */
export function bringIntoSight(opened: Element, place: ScrollLogicalPosition = "nearest") {
  if (visualViewport!.scale > 1) opened.scrollIntoView({ block: place, inline: place });
}
