import { makeAutoObservable, runInAction } from "mobx";
import { observer } from "mobx-react-lite";
import { expect, onTestFinished, test } from "vitest";
import { draw, frame } from "@/testing/phone";
import { followTranslation } from "./translated_texts";

/** As browsers do it: each text gives way to an element. */
function translate() {
  const texts = document.createTreeWalker(document.getElementById("phone")!, NodeFilter.SHOW_TEXT);
  const found: Text[] = [];
  while (texts.nextNode()) found.push(texts.currentNode as Text);
  for (const text of found) {
    if (text.parentElement!.closest("font")) continue;
    const [outer, inner] = [document.createElement("font"), document.createElement("font")];
    inner.append(`<${text.data}>`);
    outer.append(inner);
    text.replaceWith(outer);
  }
}

test("a translated page goes on: what is new stands in its place, what changes is seen, and what goes is gone", async () => {
  const { removeChild, insertBefore } = Node.prototype;
  const nodeValue = Object.getOwnPropertyDescriptor(Node.prototype, "nodeValue")!;
  const changes = new MutationObserver(followTranslation);
  onTestFinished(() => {
    changes.disconnect();
    Object.assign(Node.prototype, { removeChild, insertBefore });
    Object.defineProperty(Node.prototype, "nodeValue", nodeValue);
  });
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
  const text = async () => {
    await frame();
    const before = document.getElementById("phone")!.textContent;
    translate();
    await frame();
    return before;
  };
  const change = (to: Partial<typeof cart>) => runInAction(() => Object.assign(cart, to));

  expect(await text()).toBe("共3元，待支付两份甲乙查看更多");
  expect(Node.prototype.removeChild).not.toBe(removeChild); // only now
  change({ sum: 5 });
  expect(await text()).toBe("<共>5<元><，待支付><两份><甲><乙><查看更多>");
  change({ isPaid: true, hasBonus: true });
  expect(await text()).toBe("<共><5><元>，已支付送<两份><甲><乙><查看更多>");
  change({ isPaid: false, rows: ["丙"] });
  expect(await text()).toBe("<共><5><元>，待支付<送>丙<查看更多>");
  change({ rows: ["甲", "乙", "丙"], sum: 6, hasBonus: false });
  expect(await text()).toBe("<共>6<元><，待支付>两份甲乙<丙>没有更多了");
});
