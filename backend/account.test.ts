import { expect, test } from "vitest";
import { createBackend } from "./app.ts";

test("an unknown path answers 404 and a stranger 401, both in an envelope", async () => {
  const { fetch } = createBackend();
  const ask = async (path: string) => (await fetch(new Request(`http://local/vl-api${path}`))).json();
  expect(await ask("/nowhere")).toMatchObject({ code: 404 });
  expect(await ask("/user/info")).toMatchObject({ code: 401 });
});
