/*
 * Pins the headline's countdown at its limits, and the empty text for unknown states.
 */
import dayjs from "dayjs";
import { expect, test } from "vitest";
import { interviewTitle } from "./interview_texts";

test.each([
  [26 * 60, "1天2小时后面试"],
  [24 * 60, "1天0小时后面试"],
  [5 * 60 + 59, "5小时后面试"],
  [30, "30分钟后面试"],
  [0, "等待面试"],
  [-5, "等待面试"],
])("%i minutes before it: %s", (minutes, title) => {
  // The countdown rounds down, so without the two spare seconds 30 minutes would already read as
  // 29.
  const interviewTime = dayjs().add(minutes, "minute").add(2, "second").format("YYYY-MM-DD HH:mm:ss");
  expect(interviewTitle({ interviewStatus: 4, interviewTime })).toBe(title);
});

test("a state that nobody knows has no words", () => {
  const titles = [4, 5, 9, null].map((interviewStatus) => interviewTitle({ interviewStatus, interviewTime: null }));
  expect(titles).toEqual(["等待面试", "面试已取消", "", ""]);
});
