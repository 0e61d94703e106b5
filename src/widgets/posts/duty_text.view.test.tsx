/*
 * Renders `DutyText` with typed texts and compares the resulting HTML, where signs that stayed
 * text appear escaped.
 */
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { expect, test } from "vitest";
import { DutyText } from "./duty_text";

function shown(text: string): HTMLElement {
  const ground = document.createElement("div");
  // A plain `render` is only scheduled; without `flushSync` the element read below would not be
  // there yet.
  flushSync(() => createRoot(ground).render(<DutyText text={text} />));
  return ground.firstElementChild as HTMLElement;
}

// Each row holds the test's name, the typed text and the expected HTML. Parsing also closes what
// was left open, such as the `<li>` of the third row.
test.each([
  ["line breaks and signs stay as typed", "1、薪资<8K & 双休\n2、会C++", "1、薪资&lt;8K &amp; 双休\n2、会C++"],
  [
    "signs that look like tags stay as typed",
    "熟悉 List<String>；能解释 a<b 时的处理；<b>双休</b>",
    "熟悉 List&lt;String&gt;；能解释 a&lt;b 时的处理；<b>双休</b>",
  ],
  [
    "simple formatting stays",
    "<p>要求<br/><b>本科</b></p><ul><li>耐心</ul>",
    "<p>要求<br><b>本科</b></p><ul><li>耐心</li></ul>",
  ],
  [
    "of everything else only the text stays",
    `<h1 onclick="x()">岗位</h1><a href="javascript:x()">链接</a><b style="position:fixed" class="absolute">粗</b><img src=x onerror=x()>`,
    "岗位链接<b>粗</b>",
  ],
  ["scripts and styles go whole", "前<script>alert(1)</script><style>*{display:none}</style>后", "前后"],
])("%s", (_, typed, html) => {
  expect(shown(typed).innerHTML).toBe(html);
});
