/** What a browser's translation has put in place of what React knows, and what stood there: it may take several texts of a sentence together. */
const places = new WeakMap<Node, ChildNode>();
const originals = new WeakMap<Node, ChildNode[]>();
/** What React has removed itself. */
const gone = new WeakSet<Node>();
let isTranslated = false;

const isFont = (node: Node | null): node is HTMLFontElement => node?.nodeName === "FONT";

/**
 * Browsers translate a page by putting `<font>` elements in place of its texts. React goes on with the texts that it made: it fails
 * where it has to remove one or to insert something before it, and what it writes into them is seen by nobody.
 *
 * Takes what has changed on the page. Until somebody translates it, React works with the browser's own functions.
 */
export function followTranslation(changes: MutationRecord[]) {
  for (const { removedNodes, addedNodes, previousSibling, nextSibling } of changes) {
    if (removedNodes.length === 0) continue;
    const fonts = [...addedNodes, previousSibling, nextSibling].filter(isFont);
    if (fonts.length === 0) continue;
    for (const node of removedNodes as NodeListOf<ChildNode>) {
      if (isFont(node) || gone.has(node)) continue;
      const isText = node.nodeType === Node.TEXT_NODE && !node.isConnected;
      const place =
        fonts.find((font) => font.contains(node)) ?? // a link, say, in the middle of a sentence
        (isText ? (fonts.find((font) => !originals.has(font)) ?? fonts[0]) : undefined);
      if (!place) continue;
      places.set(node, place);
      originals.set(place, [...(originals.get(place) ?? []), node]);
      if (!isTranslated) findTranslated();
      isTranslated = true;
    }
  }
}

/** Puts back what React knows, for the whole sentence. The browser translates it anew. */
function restore(node: Node) {
  let font: ChildNode | null = places.get(node) ?? null;
  if (!font?.isConnected) return;
  while (font.previousSibling && originals.has(font.previousSibling)) font = font.previousSibling;
  while (font && originals.has(font)) {
    const next: ChildNode | null = font.nextSibling;
    font.replaceWith(...originals.get(font)!.filter((one) => !gone.has(one)));
    originals.delete(font);
    font = next;
  }
}

/** Before React touches a text that was translated, it stands in its place again. */
function findTranslated() {
  const { removeChild, insertBefore } = Node.prototype;
  Node.prototype.removeChild = function <T extends Node>(child: T): T {
    if (child.parentNode !== this) restore(child);
    gone.add(child);
    return child.parentNode === this ? (removeChild.call(this, child) as T) : child;
  };
  Node.prototype.insertBefore = function <T extends Node>(node: T, next: Node | null): T {
    if (next && next.parentNode !== this) restore(next);
    gone.delete(node);
    return insertBefore.call(this, node, next?.parentNode === this ? next : null) as T;
  };
  const value = Object.getOwnPropertyDescriptor(Node.prototype, "nodeValue")!;
  Object.defineProperty(Node.prototype, "nodeValue", {
    ...value,
    set(this: Node, text: string) {
      value.set!.call(this, text);
      if (!this.isConnected) restore(this);
    },
  });
}
