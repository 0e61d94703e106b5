/*
 * Looks up each category of dictionaryCategories in the backend's table; a missing one fails with
 * the line to add.
 */
import { expect, test } from "vitest";
import { dictionaries } from "../../backend/reference/dictionaries.ts";
import { dictionaryCategories } from "./dictionary_controller";

test.each(Object.entries(dictionaryCategories))("the server has the dictionary %s", (_, category) => {
  const remedy = `add the line "${category} | 1 …" to the TABLE in backend/reference/dictionaries.ts`;
  expect(dictionaries.get(Number(category)), remedy).toBeDefined();
});
