/*
 * Drives `MessageManager` with spies in place of the chat client's login and logout, and of the
 * request for the unread count. The first test holds a logout open to see what a login does
 * meanwhile; the second fires messages and follows the counts that reach the event bus.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { EventBusController, UnreadMsgNumEvent } from "@/common/event_model";
import { ApiResponse } from "@/net/api_response";
import { MessageApi } from "@/net/apis/message_api";
import { imClient } from "@/platform/im/im_client";
import { type ImMessage, MessagesReceived } from "@/platform/im/im_events";
import { settled, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { MessageManager } from "./message_manager";

beforeEach(() => void startApp());
afterEach(() => void vi.restoreAllMocks());

test("a login waits for the logout that was asked for before it", async () => {
  let leave = () => {};
  vi.spyOn(imClient, "logout").mockReturnValue(
    new Promise((done) => {
      // The executor runs as soon as the promise is made, so `leave` already holds the resolver
      // when the logout is asked for.
      leave = done;
    }),
  );
  const login = vi.spyOn(imClient, "login").mockResolvedValue(true);
  void MessageManager.loginOutHX();
  const isIn = MessageManager.loginHX("lan", "secret");
  await settled();
  expect(login).not.toHaveBeenCalled();
  leave();
  expect(await isIn).toBe(true);
});

test("messages bring the unread count up to date, a crowd of them by one question", async () => {
  const ask = vi.spyOn(MessageApi, "getUnReadCount").mockImplementation(async () => {
    await settled();
    // The answer is the number of questions so far, read after the wait. The login's question
    // gives 1; the fifty messages arrive in one go and give 2, where a question for each would
    // have led to 51.
    return Object.assign(new ApiResponse<number>(), { responseData: ask.mock.calls.length });
  });
  const told: number[] = [];
  const end = EventBusController.eventBus.on(UnreadMsgNumEvent, ({ count }) => told.push(count));
  await MessageManager.loginHX("lan", "secret");
  await eventually(() => expect(told).toEqual([1]));
  const from = (from: string) => [{ from, body: {} } as ImMessage];
  imClient.events.fire(new MessagesReceived(from("lan"))); // one's own
  // Gives a wrongly sent question time to show up before the calls are counted.
  await settled();
  expect(ask).toHaveBeenCalledTimes(1);
  for (let message = 0; message < 50; message++) imClient.events.fire(new MessagesReceived(from("hai")));
  await eventually(() => expect(told).toEqual([1, 2]));
  end();
});
