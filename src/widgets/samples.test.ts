/*
 * Fails when a .tsx part is reached neither from a samples file nor through the parts that such a
 * file imports, and lists the paths left over.
 */
import { expect, test } from "vitest";

const files = Object.entries(
  import.meta.glob<string>(["./**/*.tsx", "!./**/*.test.tsx"], { eager: true, query: "?raw", import: "default" }),
);
const nameOf = (file: string) => file.replace(/.*\/|\.tsx$/g, "");

test("every part is shown with the samples, by itself or in another part", () => {
  const shown = new Set(files.filter(([file]) => file.endsWith(".samples.tsx")));
  for (const [, code] of shown) {
    // The slash and the closing quote ask for a whole file name: "./row" counts for row.tsx,
    // "./arrow" does not.
    for (const file of files) if (code.includes(`/${nameOf(file[0])}"`)) shown.add(file); // which is then looked through too
  }
  expect(files.filter((file) => !shown.has(file)).map(([file]) => file)).toEqual([]);
});
