/*
 * Checks who is told when a company's address changes and what recruiters are then offered as the
 * new place. Each test starts from `oneDoor`, alters interviews or the address in the store,
 * commits, and then changes the address through the API or presses a button at the desk. The
 * notices and `workPlaceNow` are then compared with what is expected.
 */
import dayjs from "dayjs";
import { expect, test } from "vitest";
import { DAY } from "../clock.ts";
import { twoPeople } from "../interviews/testing.ts";
import type { Interview } from "../interviews/world.ts";
import { places } from "../reference/places.ts";
import { accountOf, deskEntries } from "../testing.ts";

/**
 * Taken from the two ends of the list, so that a move changes both the name and the pin.
 */
const [here, elsewhere] = [places.at(-1)!, places[0]!];
const OLD = { mapDetails: here.address, details: "3层", lat: here.lat, lon: here.lon };
/**
 * The details stay "3层", so only the building differs from `OLD`.
 */
const MOVED = { mapDetails: elsewhere.address, details: "3层", lat: elsewhere.lat, lon: elsewhere.lon };

/** A company with one address, to which one job seeker is invited, and its administrator, who changes that. */
async function oneDoor() {
  const back = await twoPeople();
  const { call, invite, to, world } = back;
  const company = () => world.market.companies.get(to.recruiter!.corporationId!)!;
  const address = {
    ...company().addresses[0]!,
    ...OLD,
    id: 5,
    community: "",
    maker: accountOf(back, "13803160002").id,
  };
  // Set before `invite()` runs, because the tests expect that interview to be at this door.
  company().addresses = [address];
  const first = world.interviews.interviews.get(invite())!;
  // Cloned deeply, so that changing one interview leaves the first untouched.
  const add = (id: number, changes: Partial<Interview>) =>
    world.interviews.interviews.set(id, { ...structuredClone(first), id, ...changes });
  // Each call sends the whole of `OLD` with the changes on top: a field left out goes back to its
  // old value, not to that of the call before.
  const move = async (changes: object) =>
    expect(await call(2, "PUT", "/company/address/update", { addrId: 5, ...OLD, ...changes })).toMatchObject({
      code: 200,
    });
  /** What the notices of it say to somebody, before they name the interviews. */
  const told = (id = to.id) =>
    world.support.notices
      .where("userId", id)
      .filter(({ title }) => title === "请修改面试地点")
      .map(({ content }) => content);
  return { ...back, company, first, add, move, told };
}

test("when the company's address changes, each recruiter with interviews ahead there hears once which they are", async () => {
  const { add, call, first, move, seekerId, store, to, told, world } = await oneDoor();
  const colleague = accountOf({ world }, "13803160002").id;
  // Of these only 1 and 5 count beside the first interview: 2 is cancelled, 3 is past and 4 was
  // declined. That makes two for the recruiter and one for the colleague.
  add(1, { from: first.from + DAY, answer: { at: 0, isYes: true } });
  add(2, { cancelled: { at: 0, reason: "" } });
  add(3, { from: first.from - 9 * DAY });
  add(4, { answer: { at: 0, isYes: false } });
  add(5, { recruiterId: colleague });
  store.commit();
  await move({ details: " 3 层" }); // nobody sees a difference
  await move({ beDefault: 1 });
  expect([told(), told(colleague)]).toEqual([[], []]);
  await move(MOVED);
  await move({ ...MOVED, details: "5层" }); // nobody is invited there yet
  expect(told(colleague)).toEqual([expect.stringContaining("您有1场面试")]);
  const { records } = (await call(2, "GET", `/system/systemMsg/${to.id}`)).data;
  const name = world.account.accounts.peek(seekerId)!.nickName;
  const hours = [first.from, first.from + DAY].map((at) => `“${name}”：${dayjs(at).format("M月D日 HH:mm")}`);
  expect(told()).toEqual([`公司地址“${here.address}3层”已变更，您有2场面试仍约在原处：`]);
  // The stored content ends at the colon; reading the message adds a line for each interview, the
  // earliest first.
  expect(records[0].content).toBe([...told(), ...hours].join("\n"));
});

// In the second row "3层11" begins with the new "3层1", but the digits 1 and 1 meet where the door
// ends, so it isn't taken for the new address. In the fourth, 0.0014 degrees of latitude are about
// 155 metres, enough to count as a move. In the last, "8层" doesn't begin with "3层", so that
// interview was never at this door.
test.each([
  ["with the room and whom to ask for", "3层", { address: "3层301找王姐" }, MOVED, ["已变更"]],
  ["where a digit was too many", "3层11", { address: "3层11" }, { details: "3层1" }, ["已变更"]],
  ["whose own pin is better", "3层", { lat: "39.9" }, { details: "5层" }, ["已变更"]],
  ["at a pin that is set right", "3层", {}, { lat: here.lat + 0.0014 }, ["的图钉已移动"]],
  ["at another door of that building", "3层", { address: "8层" }, MOVED, []],
])("an interview %s", async (_, details, place, change, expected) => {
  const { company, first, move, store, told } = await oneDoor();
  company().addresses = [{ ...company().addresses[0]!, details }];
  Object.assign(first.place, place);
  store.commit();
  await move(change);
  expect(told()).toEqual(expected.map((what) => expect.stringContaining(`”${what}，`)));
});

test("a new address that waits for its review is no news, nor proposed, until it has passed", async () => {
  const { company, desk, first, move, see, store, to, told } = await oneDoor();
  const refused = { status: 2, reason: "", by: to.id, at: 0, isShown: false, other: { introduction: "押金" } } as const;
  company().review = refused; // so that what its author writes next is reviewed first
  store.commit();
  // What the recruiter is offered as the present address; the job seeker's view stays null even
  // after the review has passed.
  const now = async () => (await see(2, first.id)).workPlaceNow?.mapDetails;
  await move(MOVED);
  expect([told(), await now()]).toEqual([[], undefined]);
  deskEntries({ desk, store }, "companies")
    .find(({ title }) => title.startsWith("工作地址"))!
    .press("通过");
  store.commit();
  expect([told().length, await now()]).toEqual([1, elsewhere.address]);
  expect((await see(1, first.id)).workPlaceNow).toBeNull();
});

test("who has moved an interview to an address that is then refused hears that the company isn't there", async () => {
  const { desk, first, move, see, store, told, world } = await oneDoor();
  await move(MOVED);
  // An interview holds its pin as text, unlike the address, hence the conversion.
  Object.assign(world.interviews.interviews.get(first.id)!.place, {
    name: elsewhere.address,
    lat: String(elsewhere.lat),
    lon: String(elsewhere.lon),
  });
  store.commit();
  deskEntries({ desk, store }, "companies")
    .find(({ title }) => title.startsWith("工作地址"))!
    .press("驳回");
  store.commit();
  // The first notice came from the move itself, the second from the refusal, which brings the old
  // address back.
  expect(told()).toEqual([expect.any(String), `公司地址“${elsewhere.address}3层”已变更，您有1场面试仍约在原处：`]);
  expect((await see(2, first.id)).workPlaceNow?.mapDetails).toBe(here.address);
});
