import { renderToStaticMarkup } from "react-dom/server";
import { expect, test } from "vitest";
import { OtherWork } from "./other_work";

test.each([
  { rows: "own own other other", line: 2 },
  { rows: "own other own other", line: 1 }, // a company's fourth comes later
  { rows: "own own", line: -1 },
  { rows: "other other", notFound: "会计", line: -1 }, // the list's first line tells
  { rows: "other other", line: 0 }, // all others were waved away
])("a line stands where other work begins: $rows", ({ rows, notFound = null, line }) => {
  const list = { rows: rows.split(" ").map((one) => ({ otherWork: one === "other" })), notFound };
  const lines = list.rows.map((_, at) =>
    renderToStaticMarkup(
      <OtherWork list={list} at={at}>
        相近
      </OtherWork>,
    ),
  );
  expect(lines.map((text) => text !== "")).toEqual(list.rows.map((_, at) => at === line));
});
