import { expect, test, vi } from "vitest";
import { PostFilterSelectModel } from "@/model/post_filter_select_model";
import { tryOut } from "../testing.ts";

test.for([
  ["talent_search.ts", "/resume/resumeNotes/getListByScore", "13803160001", 2, "talentWishes"],
  ["post_search.ts", "/post/publishPost/getListByHome", "13903160001", 1, "postWishes"],
] as const)("%s reads all that its filter asks for", async ([file, path, phone, dignity, wishes]) => {
  const { call } = await tryOut().phoneOf(phone, dignity);
  const read = vi.spyOn(Object, "hasOwn"); // by which a request's values are read
  await call("POST", path, { postId: 0 });
  const known = new Set(read.mock.calls.map(([, key]) => key));
  read.mockRestore();
  for (const wish of Object.keys(new PostFilterSelectModel()[wishes]))
    expect(known, `The filter sends "${wish}": have backend/market/${file} follow it`).toContain(wish);
});
