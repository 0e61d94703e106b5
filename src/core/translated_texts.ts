/** What a browser's translation has put in place of each text. */
const places = new WeakMap<Node, ChildNode>();
const taken = new WeakSet<Node>();
let isTranslated = false;

/**
 * Browsers translate a page by putting `<font>` elements in place of its texts. React goes on with the texts that it made: it fails
 * where it has to remove one or to insert something before it, and what it writes into them is seen by nobody.
 *
 * Takes what has changed on the page. Until somebody translates it, React works with the browser's own functions.
 */
export function followTranslation(changes: MutationRecord[]) {
  for (const change of changes) {
    if (change.type !== "childList") continue;
    for (const text of change.removedNodes) {
      if (text.nodeType !== Node.TEXT_NODE) continue;
      const around = [...change.addedNodes, change.previousSibling, change.nextSibling] as ChildNode[];
      const place = around.find((node) => node?.nodeName === "FONT" && !taken.has(node));
      if (!place) continue;
      places.set(text, place);
      taken.add(place);
      if (!isTranslated) findTranslated();
      isTranslated = true;
    }
  }
}

/** React finds what stands in place of its texts from now on. */
function findTranslated() {
  const { removeChild, insertBefore } = Node.prototype;
  Node.prototype.removeChild = function <T extends Node>(child: T): T {
    if (child.parentNode === this) return removeChild.call(this, child) as T;
    (child.isConnected ? (child as unknown as ChildNode) : places.get(child))?.remove();
    return child;
  };
  Node.prototype.insertBefore = function <T extends Node>(node: T, next: Node | null): T {
    let at = !next || next.isConnected ? next : (places.get(next) ?? null);
    while (at && at.parentNode !== this) at = at.parentNode;
    return insertBefore.call(this, node, at) as T;
  };
  const value = Object.getOwnPropertyDescriptor(Node.prototype, "nodeValue")!;
  Object.defineProperty(Node.prototype, "nodeValue", {
    ...value,
    set(this: ChildNode, text: string) {
      value.set!.call(this, text);
      if (!this.isConnected) places.get(this)?.replaceWith(this); // the browser translates it anew
    },
  });
}
