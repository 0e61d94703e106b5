/*
 * Plays a browser's translator against a live React page, to show that both can go on changing the
 * same texts. Each step changes a small cart's data, compares the page's words, wraps the
 * untranslated texts in font elements in one of several ways, and compares again. A mutation
 * observer hands those replacements to followTranslation, so that React's next change finds its
 * nodes.
 */
import { makeAutoObservable, runInAction } from "mobx";
import { observer } from "mobx-react-lite";
import { expect, onTestFinished, test } from "vitest";
import { draw, frame } from "@/testing/phone";
import { followTranslation } from "./translated_texts";

const own = Node.prototype.removeChild;

const inFont = (text: string) => {
  const [outer, inner] = [document.createElement("font"), document.createElement("font")];
  inner.append(text);
  outer.append(inner);
  return outer;
};

/** How browsers translate the texts that stand beside each other. */
const WAYS: Record<string, (texts: Text[]) => void> = {
  "each text": (texts) => {
    for (const text of texts) text.replaceWith(inFont(text.data));
  },
  "a sentence as one": ([first, ...others]) => {
    first!.before(inFont([first!, ...others].map(({ data }) => data).join("")));
    // The font now stands right before each text as it goes, so the removal's record names it as
    // previousSibling; that is how the text is matched to it.
    for (const text of [first!, ...others]) text.remove();
  },
  "a sentence in the first text's place": (texts) => {
    const all = texts.map(({ data }) => data).join("");
    // The later texts get empty fonts: the words stay the same, while each text has a font of its
    // own to be restored from.
    for (const [nth, text] of texts.entries()) text.replaceWith(inFont(nth === 0 ? all : ""));
  },
  "a sentence with what is bold in it": ([first, ...others]) => {
    const bold = others.at(-1)?.nextSibling;
    const sentence = inFont([first!, ...others].map(({ data }) => data).join(""));
    first!.before(sentence);
    for (const text of [first!, ...others]) text.remove();
    // React's own element moves into the font, so its parent is no longer the one that React will
    // remove it from.
    if (bold?.nodeName === "B") sentence.append(bold);
  },
};

/** The texts of the page that nobody has translated, by sentence. */
function sentences(): Text[][] {
  const all = document.createTreeWalker(document.getElementById("phone")!, NodeFilter.SHOW_TEXT);
  const found: Text[][] = [];
  while (all.nextNode()) {
    const text = all.currentNode as Text;
    if (text.parentElement!.closest("font")) continue;
    if (found.at(-1)?.at(-1) === text.previousSibling && text.previousSibling) found.at(-1)!.push(text);
    else found.push([text]);
  }
  return found;
}

test.each(Object.entries(WAYS))("a page goes on where the browser translates %s", async (_, translate) => {
  const changes = new MutationObserver(followTranslation);
  onTestFinished(() => changes.disconnect());
  const cart = makeAutoObservable({ sum: 3, isPaid: false, hasBonus: false, rows: ["甲", "乙"] });
  const Cart = observer(() => (
    <div>
      共{cart.sum}元{cart.isPaid ? "，已支付" : <b>，待支付</b>}
      {cart.hasBonus && <i>送</i>}
      {cart.rows.length > 1 && "两份"}
      {cart.rows.map((row) => (
        <p key={row}>{row}</p>
      ))}
      {cart.rows.length > 2 ? "没有更多了" : "查看更多"}
    </div>
  ));
  draw(<Cart />);
  await frame();
  changes.observe(document.body, { childList: true, subtree: true });
  const becomes = async (to: Partial<typeof cart>, words: string) => {
    runInAction(() => Object.assign(cart, to));
    await frame();
    expect(document.getElementById("phone")!.textContent).toBe(words);
    for (const texts of sentences()) translate(texts);
    // Mutation records arrive only after the running code; followTranslation must have them before
    // React's next change.
    await frame();
    expect(document.getElementById("phone")!.textContent).toBe(words);
  };

  // The replaced prototype functions stay for the later cases, so only the first one can still
  // find the browser's own.
  if (translate === WAYS["each text"]) expect(Node.prototype.removeChild).toBe(own); // until somebody translates
  await becomes({}, "共3元，待支付两份甲乙查看更多");
  await becomes({ sum: 5 }, "共5元，待支付两份甲乙查看更多");
  await becomes({ isPaid: true, hasBonus: true }, "共5元，已支付送两份甲乙查看更多");
  await becomes({ isPaid: false, rows: ["丙"] }, "共5元，待支付送丙查看更多");
  await becomes({ rows: ["甲", "乙", "丙"], sum: 6, hasBonus: false }, "共6元，待支付两份甲乙丙没有更多了");
});
