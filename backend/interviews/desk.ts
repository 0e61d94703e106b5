import { SignIn } from "../../src/shared/codes.ts";
import { joined, ours, quote, say } from "../../src/shared/sentence.ts";
import { Api } from "../contract.ts";
import { type Backend, caller, ok } from "../kit.ts";
import { Interviews } from "./interviews.ts";

/** Nobody at a desk walks to an interview: where the phones of those are who have been sent there. */
export function placeRoutes(backend: Backend): Api {
  const interviews = new Interviews(backend);
  const there = new Map<number, number>();
  const api = new Api();

  api.get("/stand-in/place", (c) => {
    const interview = interviews.data.interviews.peek(there.get(caller(backend, c).account.id) ?? 0);
    if (!interview || !backend.hasStandIns) return ok(null);
    return ok({ latitude: Number(interview.place.lat), longitude: Number(interview.place.lon) });
  });

  if (!backend.hasStandIns) return api; // phones out there know where they are
  backend.desk.push({
    id: "places",
    title: "面试现场",
    empty: "没有待签到的面试",
    entries: () =>
      interviews.data.interviews
        .look()
        .filter((one) => one.answer?.isYes && interviews.signIn(one) === SignIn.open)
        .sort((a, b) => a.from - b.from)
        .map(({ id, jobSeekerId, positionId, from, place }) => ({
          id: String(id),
          by: jobSeekerId,
          waits: false,
          read: () => {
            const isThere = there.get(jobSeekerId) === id;
            const { phone = "", nickName = "" } = interviews.market.account(jobSeekerId) ?? {};
            return {
              at: from,
              title: joined(
                [quote(nickName ?? ""), quote(interviews.market.post(positionId).title), isThere && say`已到达`],
                " · ",
              ),
              facts: [say`${ours(phone)}，${quote(place.name)}`],
              actions: [
                isThere
                  ? { label: "离开", run: () => void there.delete(jobSeekerId) }
                  : { label: "到达", run: () => void there.set(jobSeekerId, id) },
              ],
            };
          },
        })),
  });

  return api;
}
