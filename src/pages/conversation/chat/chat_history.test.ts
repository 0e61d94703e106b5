/*
 * Checks where `timeAbove` puts a time, using histories filled with local messages alone.
 */
import { expect, test } from "vitest";
import { serverNow } from "@/core/server_time";
import { ChatHistory } from "./chat_history";

/** The town's times. */
const at = (...times: string[]) => {
  const history = new ChatHistory();
  for (const time of times) history.addLocal({ msgTimestamp: Date.parse(`2024-${time}+08:00`) });
  return history.list.rows.map((row, index) => history.timeAbove(index) === row.msgTimestamp);
};

test("a time stands above what was said after a pause, and above the first words of a day", () => {
  // 08:05 is exactly five minutes after 08:00, which is not yet a pause; 08:11 comes six minutes
  // later and is one.
  expect(at("03-05T08:00", "03-05T08:05", "03-05T08:11", "03-05T08:12")).toEqual([true, false, true, false]);
  expect(at("03-05T23:58", "03-05T23:59", "03-06T00:00", "03-06T00:01")).toEqual([true, false, true, false]);
  // A first message said just now needs no time.
  const history = new ChatHistory();
  history.addLocal({ msgTimestamp: serverNow() });
  expect(history.timeAbove(0)).toBe(null);
});
