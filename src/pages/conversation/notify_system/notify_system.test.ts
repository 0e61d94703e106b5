/*
 * Checks when NotifySystemLogic reports a notice as read, by asking the server which ones it still
 * counts as unread.
 */
import { expect, test } from "vitest";
import { navigator } from "@/core/navigator";
import { granted } from "@/net/api_response";
import { MessageApi } from "@/net/apis/message_api";
import { openLogic, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { NotifySystemLogic } from "./notify_system_logic";

test("a notice is read once it was on the screen, and not while another page covers it", async () => {
  await signIn(startApp(), "13903160001");
  const logic = openLogic(NotifySystemLogic);
  const { notices } = logic.tabs[0]!;
  await notices.refresh();
  const [first, second] = notices.rows;
  const unread = async () =>
    (await granted(MessageApi.getSystemMsgList(1, null))).records?.flatMap(({ id, looked }) => (looked ? [] : [id]));
  const all = notices.rows.map(({ id }) => id);
  expect(await unread()).toEqual(all);
  logic.see(first!);
  await eventually(async () => expect(await unread()).toEqual(all.slice(1)));

  // An empty logic opened on top covers the page, so what is seen now has to wait.
  const above = openLogic(class {});
  logic.see(second!);
  // Longer than the 300 ms after which seen ids are told, so an unchanged answer means they were
  // held back and not merely late.
  await new Promise((resolve) => setTimeout(resolve, 400));
  expect(await unread()).toEqual(all.slice(1));
  above.page.close();
  await eventually(async () => expect(await unread()).toEqual(all.slice(2)));
  expect(navigator.page).toBe(logic.page);
});
