/*
 * Drives the red envelope logic against a sample backend whose clock and records the tests can
 * change. open() signs the sample user in, picks one interview that still awaits its sign-in,
 * decides where the phone stands and loads the lists. The tests then refresh lists or run tryAgain
 * and signIn, and compare what the logic shows with what the backend holds.
 */
import { expect, test, vi } from "vitest";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { locate } from "@/platform/location/location";
import { loseAnswer, openLogic, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { HOUR } from "../../../../../backend/clock";
import { signInOf } from "../../../../../backend/interviews/state";
import { RedEnvelopeLogic } from "./red_envelope_logic";

// Vitest hoists this above the imports, so the logic gets the replaced locate. Until open() says
// otherwise, nobody knows where the phone is.
vi.mock("@/platform/location/location", () => ({ locate: vi.fn(async () => null) }));

/** The sample job seeker's page, and the interview that they are to come to. */
async function open(place?: (interview: { lat: string; lon: string }) => { latitude: number; longitude: number }) {
  const backend = startApp();
  const { userInfo } = await signIn(backend, "13903160001");
  const { interviews } = backend.world.interviews;
  const now = () => backend.clock.now();
  const awaited = interviews
    .where("jobSeekerId", userInfo!.userId!)
    .find((one) => one.packet > 0 && one.answer?.isYes && signInOf(one, now()) === 0)!;
  // The answer is set before the logic opens, so no locate() of this logic can still get the
  // default.
  vi.mocked(locate).mockResolvedValue(place ? { ...place(awaited.place), accuracy: 10 } : null);
  const logic = openLogic(RedEnvelopeLogic);
  await Promise.all(logic.lists.map((list) => list.refresh()));
  await logic.locate();
  return {
    backend,
    logic,
    awaited,
    // Looked up at each call, because a refresh may have changed the rows since.
    row: () => logic.lists[0]!.rows.find((row) => row.interviewRecordId === awaited.id)!,
  };
}

/** A degree of latitude is 111 195 m. */
const north = (metres: number) => (place: { lat: string; lon: string }) => ({
  latitude: Number(place.lat) + metres / 111_195,
  longitude: Number(place.lon),
});

// The limit lies between the first two: 499 m is about 0.004488 degrees north of the place, 501 m
// about 0.004506.
test.for<[string, Parameters<typeof open>[0], boolean]>([
  ["499 m away", north(499), true],
  ["501 m away", north(501), false],
  ["nobody knows where", undefined, false],
])("who is there can sign in: %s", async ([, place, isHere]) => {
  const { logic, row } = await open(place);
  expect(logic.isInRange(row())).toBe(isHere);
  // An envelope without a latitude is out of range, however near the phone is.
  expect(logic.isInRange(row().with({ latitude: null }))).toBe(false);
  expect(logic.lists.map(({ state }) => state)).toEqual(["ready", "ready", "ready", "ready"]);
});

test("who taps from afar reads what to do, and the try is noted", async () => {
  const { backend, logic, awaited, row } = await open(north(1700));
  // advance() takes a span, so the present is subtracted; the clock then stands half an hour
  // before the interview starts.
  backend.clock.advance(awaited.from - HOUR / 2 - backend.clock.now());
  // Not awaited yet: the task waits for the dialog, which is closed below.
  const done = logic.tryAgain.run(row());
  await eventually(() => expect(navigator.top!.kind).toBe("dialog"));
  navigator.top!.close();
  await done;
  expect(backend.world.interviews.interviews.get(awaited.id)!.triedFrom).toHaveLength(1);
});

test("what is confirmed has not arrived yet, and asks for WeChat only until it has", async () => {
  const { backend, logic } = await open();
  const { userId } = find(ProfileController).userInfo!;
  const { id, amount } = backend.world.coins.payouts.where("userId", userId!).find(({ state }) => state === "paid")!;
  find(ProfileController).unBindingWechat();
  const before = logic.amount!;
  const seen = [];
  for (const state of ["byHand", "paid"] as const) {
    backend.world.coins.payouts.get(id)!.state = state;
    // One list is enough, since each page that arrives brings both sums along.
    await logic.lists[0]!.refresh();
    seen.push([before - logic.amount!, logic.coming, logic.needsWechat]);
  }
  // By hand, the payout is missing from what has arrived and counts as coming; once paid, both
  // differences are 0 and WeChat is no longer asked for, though still unbound.
  expect(seen).toEqual([
    [amount, amount, true],
    [0, 0, false],
  ]);
});

test("a sign-in moves its row to the next tab, once, also when its answer gets lost", async () => {
  const { backend, logic, awaited, row } = await open(north(0));
  const ids = (tab: number) => logic.lists[tab]!.rows.map(({ interviewRecordId }) => interviewRecordId);
  const before = logic.amount;
  await logic.signIn.run(row());
  expect([VelmoraToast.text, ids(1)]).toEqual(["面试开始前1小时起可以签到", [awaited.id]]);

  backend.clock.advance(awaited.from - HOUR - backend.clock.now());
  loseAnswer("/signInConfirm/");
  await logic.signIn.run(row());
  expect(navigator.top!.kind).toBe("page");
  // Two taps at once, after a try whose answer was lost, must still end in one move of the row.
  await Promise.all([logic.signIn.run(row()), logic.signIn.run(row())]);
  expect(navigator.top!.kind).toBe("dialog");
  // The lists are renewed silently and nobody awaits them, hence the retries.
  await eventually(() => expect([ids(1), ids(2)[0]]).toEqual([[], awaited.id]));
  expect(logic.amount).toBe(before);
});
