import { listen } from "./tap";

/**
 * Two fingers have enlarged the page: index.css knows it by `data-enlarged`. All touches are then the browser's, also those on a
 * map or a picture, which takes them for itself otherwise (`takes-touches`): nothing else could make the page smaller again.
 */
export function followEnlargement() {
  const isEnlarged = () => visualViewport!.scale > 1;
  visualViewport!.addEventListener("resize", () => {
    document.documentElement.toggleAttribute("data-enlarged", isEnlarged());
  });
  for (const type of ["pointerdown", "touchstart"]) {
    listen(type, (event) => {
      if (isEnlarged() && (event.target as Element).closest(".takes-touches")) event.stopPropagation();
    });
  }
}
