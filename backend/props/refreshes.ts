import dayjs from "dayjs";
import type { Backend } from "../kit.ts";
import type { Refreshes } from "./world.ts";

/** Days within which they have to be put to use. */
const KEEPS = 365;

const daysSince = (at: number, now: number) => dayjs(now).startOf("day").diff(dayjs(at).startOf("day"), "day");

/** How many are still to be put to use, and how many days' worth has gone. */
function countOf({ num, boughtAt, activatedAt }: Refreshes, now: number): { unused: number; used: number } {
  if (activatedAt === null) return { unused: daysSince(boughtAt, now) > KEEPS ? 0 : num, used: 0 };
  return { unused: 0, used: Math.min(num, daysSince(activatedAt, now) + 1) };
}

const isRunning = ({ num, activatedAt }: Refreshes, now: number) =>
  activatedAt !== null && daysSince(activatedAt, now) < num;

export function refreshCount({ world, clock }: Backend, userId: number) {
  const counts = world.props.refreshes.where("userId", userId).map((one) => countOf(one, clock.now()));
  const sum = (key: "unused" | "used") => counts.reduce((all, count) => all + count[key], 0);
  return { all: sum("unused"), used: sum("used") };
}

/** Whose resumes recruiters see first today. */
export const refreshedToday = ({ world, clock }: Backend): Set<number> =>
  new Set(
    world.props.refreshes
      .look()
      .filter((one) => isRunning(one, clock.now()))
      .map(({ userId }) => userId),
  );
