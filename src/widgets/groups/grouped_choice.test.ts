/*
 * Checks how a `GroupedChoice` restores an earlier choice, keeps its limit, counts per group and
 * searches. Each test goes through `open`, which builds a choice over the shared `tree` and waits
 * for its groups, then compares the chosen codes and the toast text.
 */
import { beforeEach, expect, test } from "vitest";
import { VelmoraToast } from "../velmora_toast";
import { type EntryGroup, GroupedChoice } from "./grouped_choice";

const entry = (code: number | null, name: string) => ({ id: null, code, name });
const group = (code: number | null, name: string, ...codes: number[]): EntryGroup => ({
  ...entry(code, name),
  subList: codes.map((one) => entry(one, `行业${one}`)),
});
/**
 * Made to collide: code 2 stands in both 甲 and 乙, and code 4 is an entry of 乙 as well as the group
 * 丁. 丁 has an empty list, 丙 has none at all.
 */
const tree = [group(10, "甲", 1, 2, 3), group(20, "乙", 4, 2), group(4, "丁"), { ...entry(null, "丙"), subList: null }];

async function open(before?: unknown, most = 3) {
  const choice = new GroupedChoice(
    async () => tree,
    () => ({ noun: "行业", most, before }),
  );
  // Loading is what turns `before` into `selected`; unawaited, `selected` would still be null.
  await choice.groups.load();
  return choice;
}
/**
 * Null, for nothing ever chosen, stays distinct from an empty list.
 */
const codes = ({ selected }: GroupedChoice) => selected?.map(({ code }) => code) ?? null;

// The toast's text is shared between tests, so one left over would show up in the next comparison.
beforeEach(() => {
  VelmoraToast.text = "";
});

// ",4,2,4" splits into "", 4, 2, 4: the empty piece is skipped and the second 4 is already chosen,
// leaving [4, 2].
test.each([
  { title: "codes in their own order, each once", before: ",4,2,4", chosen: [4, 2], toast: "" },
  { title: "more than fit", before: "4,3,2,1", chosen: [4, 3, 2], toast: "最多3个行业" },
  { title: "a number", before: 3, chosen: [3], toast: "" },
  { title: "a code that a group has as well", before: "4", chosen: [4], toast: "" },
  { title: "a whole group", before: "20,1", chosen: [20, 1], toast: "" },
  { title: "names", before: "行业3,行业2,行业9", chosen: [3, 2], toast: "" },
  { title: "no codes", before: "null,,", chosen: null, toast: "" },
  { title: "nothing", before: undefined, chosen: null, toast: "" },
])("opened with $title", async ({ before, chosen, toast }) => {
  expect([codes(await open(before)), VelmoraToast.text]).toEqual([chosen, toast]);
});

test("the limit holds, and each group counts its own", async () => {
  const choice = await open("", 1);
  const [first, second] = tree[0]!.subList!;
  choice.toggle(first!);
  choice.toggle(second!);
  expect([codes(choice), VelmoraToast.text]).toEqual([[1], "最多1个行业"]);
  // Tapping 1 again takes it back and makes room for 2, which then counts in both groups that hold
  // it.
  choice.toggle(first!);
  choice.toggle(second!);
  expect(choice.groups.value!.map(choice.countIn)).toEqual([1, 1, 0, 0]);
});

test("a search leaves the entries that hold the word, and the choice as it is", async () => {
  const choice = await open("1");
  choice.search(" 业4");
  expect(choice.shown.map(({ name, subList }) => [name, subList!.length])).toEqual([["乙", 1]]);
  choice.search("");
  expect([choice.shown, codes(choice)]).toEqual([tree, [1]]);
});
