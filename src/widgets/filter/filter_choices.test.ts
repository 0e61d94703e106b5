/*
 * Checks the rules of the filter's choices without drawing anything: which industry tiles are
 * shown and lit, what a tap or the picker makes of the choice, and when a single item counts as
 * chosen. Records are built from bare codes and compared as lists of codes, where null stands for
 * the 不限 tile.
 */
import { expect, test } from "vitest";
import { BusinessModel } from "@/model/business_model";
import { DefaultModel } from "@/model/default_model";
import { fromPicker, industryTiles, isChosen, isTileChosen, tapIndustry } from "./filter_choices";

/**
 * Makes a new record at each call, so equal codes never mean the same object and the tests fail if
 * industries are compared by identity.
 */
const industry = (code: number) => new BusinessModel({ code, name: `行业${code}` });
/**
 * Codes run from 1 to 14, so the recommended slice from index 6 up to 11 holds the codes 7 to 11.
 */
const catalogue = Array.from({ length: 14 }, (_, index) => industry(index + 1));
/**
 * A refused tap gives null, which comes out as undefined here; an emptied choice gives an empty
 * list.
 */
const codes = (tiles: BusinessModel[] | null) => tiles?.map(({ code }) => code);

test.each([
  { title: "the recommended ones follow 不限", chosen: [], tiles: [null, 7, 8, 9, 10, 11] },
  { title: "what is chosen comes first, wherever it is from", chosen: [2, 3, 11], tiles: [null, 2, 3, 11, 7, 8] },
])("industry tiles: $title", ({ chosen, tiles }) => {
  const shown = industryTiles(catalogue, chosen.map(industry));
  expect(codes(shown)).toEqual(tiles);
  const lit = shown.filter((tile) => isTileChosen(tile, chosen.map(industry)));
  expect(codes(lit)).toEqual(chosen.length ? chosen : [null]);
});

test("a short catalogue offers 不限 alone, a missing one nothing", () => {
  // Six entries end just before index 6, where the recommended ones begin, so only 不限 is left.
  expect(codes(industryTiles(catalogue.slice(0, 6), []))).toEqual([null]);
  expect(industryTiles([], [industry(1)])).toEqual([]);
});

test.each([
  { title: "adds", chosen: [1], tapped: 8, after: [1, 8] },
  { title: "removes a chosen one by its code, whoever made the record", chosen: [8, 1], tapped: 8, after: [1] },
  { title: "refuses a fourth", chosen: [1, 2, 3], tapped: 8, after: undefined },
  { title: "empties by 不限", chosen: [1, 2, 3], tapped: null, after: [] },
])("a tap on an industry $title", ({ chosen, tapped, after }) => {
  const before = chosen.map(industry);
  // The 不限 tile has to come out of `industryTiles`, because `tapIndustry` knows it by identity and
  // not by its code.
  const tile = industryTiles(catalogue, before).find(({ code }) => code === tapped) ?? industry(tapped ?? 0);
  expect(codes(tapIndustry(tile, before))).toEqual(after);
  // The tap must return a new list and leave the one it was given as it was.
  expect(codes(before)).toEqual(chosen);
});

test("the picker's choice is cut to three", () => {
  expect(codes(fromPicker(catalogue.slice(0, 5) as never))).toEqual([1, 2, 3]);
});

test("without a choice 不限 is chosen; with one the code decides", () => {
  const any = new DefaultModel({ code: 0, name: "不限" });
  const band = new DefaultModel({ code: 2, name: "3-5K" });
  expect([any, band].map((item) => isChosen(item, null))).toEqual([true, false]);
  // The names differ while both codes are 2, so the band is lit by its code, and 不限 goes dark as
  // soon as there is a choice.
  expect([any, band].map((item) => isChosen(item, new DefaultModel({ code: 2, name: "改过名" })))).toEqual([
    false,
    true,
  ]);
});
