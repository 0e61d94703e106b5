/*
 * Reads the source text of the app's views, cuts it at top-level declarations, and reports those
 * that call `useLogic(` without `observer(` in the same piece.
 */
import { expect, test } from "vitest";

const views = import.meta.glob<string>(["@/**/*.tsx", "!**/*.test.tsx", "!**/*.samples.tsx"], {
  query: "?raw",
  import: "default",
  eager: true,
});
/** A file's own declarations. */
const parts = (text: string) => text.split(/^(?=(?:export )?(?:const|function) )/m);

test("every view that asks for a logic follows what it reads there", () => {
  // Were the pattern to match no files, the check below would pass on an empty list.
  expect(Object.keys(views).length).toBeGreaterThan(50);
  const forgotten = Object.entries(views).flatMap(([file, text]) =>
    parts(text)
      .filter((part) => /\buseLogic\(/.test(part) && !/\bobserver\(/.test(part))
      .map((part) => `${file}: ${part.split("\n")[0]}`),
  );
  expect(forgotten).toEqual([]);
});
