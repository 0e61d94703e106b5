/*
 * Takes a job seeker's refreshes through the test backend: one is put to use, runs out and is
 * followed by another, while the logic's two lists and its task are watched.
 */
import { expect, test } from "vitest";
import { navigator } from "@/core/navigator";
import { PropApi } from "@/net/apis/prop_api";
import { openLogic, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { DAY } from "../../../../backend/clock";
import { accountOf } from "../../../../backend/testing";
import { MyPropLogic } from "./my_prop_logic";

test("one refresh works at a time, and stands before those that are over", async () => {
  const backend = startApp();
  await signIn(backend, "13903160001");
  // Uses the account starts with are removed, so the empty list and the two later rows come from
  // this test alone.
  const { uses } = backend.world.props;
  for (const { id } of uses.where("userId", accountOf(backend, "13903160001").id)) uses.delete(id);
  const { unused, past, use } = openLogic(MyPropLogic);
  await Promise.all([unused.refresh(), past.refresh()]);
  const [refresh] = unused.rows;
  expect(past.state).toBe("empty");

  await use.run(refresh!);
  expect(navigator.top!.args).toEqual({ propId: refresh!.id });
  // Two refreshes are used a day apart, which leaves the first over and the second at work; hence
  // also the count lower by 2.
  await PropApi.saveProp(refresh!.id!, "REFRESH");
  backend.clock.advance(DAY);
  await PropApi.saveProp(refresh!.id!, "REFRESH");
  navigator.back();
  // Going back uncovers the page, which reloads both lists. The one at work comes first because
  // its reply is placed before that of the finished ones.
  await eventually(() => expect(past.rows.map(({ isAtWork }) => isAtWork)).toEqual([true, false]));
  expect(unused.rows[0]!.num).toBe(refresh!.num! - 2);

  // With one at work, the same tap only shows a toast and opens nothing.
  await use.run(refresh!);
  expect(VelmoraToast.text).toBe("您有道具正在使用");
  expect(navigator.top!.name).toBe("");
});
