import { expect, test } from "vitest";
import { jsonResponse } from "./json.ts";

test("an answer is the JSON of its value, however long its lists are", async () => {
  const rows = Array.from({ length: 3000 }, (_, id) => ({ id, name: '三河😀"', tags: [[id], {}] }));
  const value = { code: 200, left: undefined, none: null, "a\n": [], data: { rows, odd: [undefined, null, "\\"] } };
  const answer = jsonResponse(value, 200);
  const length = Number(answer.headers.get("Content-Length"));
  const bytes = Buffer.from(await answer.arrayBuffer());
  expect([bytes.toString(), bytes.length]).toEqual([JSON.stringify(value), length]);
});
