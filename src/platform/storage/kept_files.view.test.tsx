import { expect, test } from "vitest";
import { eventually } from "@/testing/eventually";

/** Another run of the app, which remembers nothing by itself. */
const start = async (): Promise<typeof import("./kept_files")> =>
  import(/* @vite-ignore */ `./kept_files.ts?run=${crypto.randomUUID()}`);

test("a file is still there after another start, as it was, until nobody needs it any more", async () => {
  const first = await start();
  for (const name of ["voice", "other"]) first.keptFiles.put(name, new File([name], "1.wav", { type: "audio/wav" }));
  const { keptFiles } = await start();
  const voice = await eventually(async () => (await keptFiles.get("voice")) ?? expect.fail("not yet kept"));
  expect([voice.name, voice.type, await voice.text()]).toEqual(["1.wav", "audio/wav", "voice"]);

  await first.keptFiles.keepOnly((name) => name === "other");
  const last = await start();
  expect(await last.keptFiles.get("voice")).toBeNull();
  await eventually(async () => expect(await last.keptFiles.get("other")).not.toBeNull());
});
