import { afterEach } from "vitest";

let errors: unknown[][] = [];
const note = (...words: unknown[]) => void errors.push(words);
console.error = note;

/** What a test writes to `console.error` fails it, unless it expects that: `expect(consoleErrors()).toEqual([…])`. */
export const consoleErrors = () => errors.splice(0).map((words) => words.map(textOf).join(" "));
const textOf = (word: unknown) => (word instanceof Error ? word.message : String(word));

afterEach(() => {
  console.error = note; // whatever a test has put in its place
  const [first] = errors;
  errors = [];
  if (first) throw new Error(first.map(textOf).join(" "), { cause: first.find((word) => word instanceof Error) });
});
