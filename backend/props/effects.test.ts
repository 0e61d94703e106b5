/*
 * Drives the statistics of refreshes and exposure cards through the phone API of a test backend
 * and checks what comes back. Each test activates a prop, lets others look at a resume or load
 * lists, and reads the charts, totals and lists. Two of them move the clock between these steps,
 * and since the moves add up, the order of looks and moves decides what should count.
 */
import { expect, test } from "vitest";
import { DAY, HOUR } from "../clock.ts";
import { Market } from "../market/market.ts";
import { accountOf, goToMorning, tryOut } from "../testing.ts";

function fromTomorrow() {
  const backend = tryOut();
  goToMorning(backend);
  return backend;
}

const numbers = ({ ydata }: { ydata: number[] }) => ydata;

test("what a refresh has brought is counted while it is at work, and stays what it was", async () => {
  const backend = fromTomorrow();
  const { clock, phoneOf } = backend;
  const { call } = await phoneOf("13903160001", 1);
  const seeker = accountOf(backend, "13903160001").id;
  const look = (phone: string) => new Market(backend).visit(accountOf(backend, phone).id, "talent", seeker);

  // An hour before activation, so it lies before the use's `from` and the first chart below must
  // still show 0.
  look("13803160001"); // too early
  clock.advance(HOUR);
  const [{ id: belongId }] = (await call("GET", "/prop/myProps?status=0")).data;
  await call("POST", "/prop/activate", { belongId, type: "REFRESH" });
  const [{ id }] = (await call("GET", "/prop/myProps?status=1")).data;
  const chart = async () => numbers((await call("GET", `/prop/refresh/getLookPropChart/${id}`)).data);
  const posts = async () =>
    (await call("GET", `/prop/refresh/getLookedPropData?id=${id}&pageNum=1&pageSize=20`)).data.total;
  expect(await chart()).toEqual([0]);
  look("13803160002");
  // An hour short of the refresh's one day, so the next look still counts, but on the second date.
  clock.advance(DAY - HOUR);
  look("13803160003");
  expect([await chart(), await posts()]).toEqual([[1, 1], 2]);

  // The first of these two recruiters is new to this refresh, so a count that ran past `until`
  // would list three instead of two.
  clock.advance(2 * HOUR); // on the same day, but over
  for (const phone of ["13803160001", "13803160003"]) look(phone);
  expect([await chart(), await posts()]).toEqual([[1, 1], 2]);
  clock.advance(30 * DAY);
  expect([await chart(), await posts()]).toEqual([[1, 1], 2]);
});

test("who has looked at a resume for a post is listed with it, also once it is closed", async () => {
  const backend = tryOut();
  const { call } = await backend.phoneOf("13903160001", 1);
  const [{ id: belongId }] = (await call("GET", "/prop/myProps?status=0")).data;
  await call("POST", "/prop/activate", { belongId, type: "REFRESH" });
  const recruiter = accountOf(backend, "13803160002").id;
  const [post] = backend.world.market.posts.where("belonger", recruiter);
  // The look carries the post's id. The list prefers that post to the recruiter's newest open one,
  // so closing it afterwards must not swap it for another.
  new Market(backend).visit(recruiter, "talent", accountOf(backend, "13903160001").id, undefined, post!.id);
  post!.status = 0;
  const [{ id }] = (await call("GET", "/prop/myProps?status=1")).data;
  const { records } = (await call("GET", `/prop/refresh/getLookedPropData?id=${id}&pageNum=1&pageSize=20`)).data;
  expect(records).toMatchObject([{ id: post!.id }]);
});

test("an exposure card begins at midnight, puts its post first and counts who has seen it", async () => {
  const backend = fromTomorrow();
  const { clock, phoneOf, world } = backend;
  const { call } = await phoneOf("13803160001", 2);
  const { id: userId } = accountOf(backend, "13803160001");
  const post = world.market.posts.where("belonger", userId).find((one) => new Market(backend).isOpen(one))!;
  const seekers = [await phoneOf("13903160001", 1), await phoneOf("13903160002", 1)];
  const kind = world.market.resumes.get(accountOf(backend, "13903160001").id)!.expectations[0]!.postId;
  // The seekers' home lists are asked for this category, so the post has to belong to it to appear
  // there.
  world.market.posts.get(post.id)!.category = kind;
  // Once the card has begun, loading the list is itself an impression, so calling this changes the
  // figures that `effect` reads.
  const isFirst = async ({ call }: (typeof seekers)[number]) => {
    const { data } = await call("POST", "/post/publishPost/getListByHome", { pageNum: 1, pageSize: 10, postId: kind });
    return data.list[0].id === post.id;
  };

  const exposures = (await call("GET", "/prop/myProps?status=0")).data;
  const { id: belongId } = exposures.find(({ propType }: { propType: number }) => propType === 3);
  await call("POST", "/prop/activate", { belongId, type: "EXPOSURE", postId: post.id });
  const use = world.props.uses.where("positionId", post.id).at(-1)!;
  const effect = async () => {
    const { cardInfo } = (await call("GET", `/prop/exposure/effect/${use.id}`)).data;
    return [cardInfo.status, cardInfo.exposureNum];
  };
  // The card starts at the next midnight, so for now its status is 1 and this load of the list
  // isn't counted.
  expect([await isFirst(seekers[0]!), await effect()]).toEqual([false, [1, 0]]);
  clock.advance(DAY);
  // The same seeker loads the list twice, yet the number is 1, as it counts people.
  expect([await isFirst(seekers[0]!), await isFirst(seekers[0]!), await effect()]).toEqual([true, true, [2, 1]]);
  clock.advance(DAY);
  for (const seeker of seekers) await isFirst(seeker);
  expect(await effect()).toEqual([2, 2]);
  const guest = await phoneOf("13903160003", 1);
  await guest.call("POST", "/post/publishPost/getPublishPost", { postId: post.id }); // by a link, say
  expect(await effect()).toEqual([2, 3]);
  const lookers = async () =>
    (await call("GET", `/prop/exposure/getLookedPropData?id=${use.id}&pageNum=1`)).data.records.length;
  // Only the guest opened the post itself; being shown it in a list isn't a look.
  expect(await lookers()).toBe(1);
  accountOf(backend, "13903160003").jobSeeker!.privacy.homepageHideResume = 1;
  expect(await lookers()).toBe(0);
  clock.advance(30 * DAY);
  expect([await isFirst(seekers[0]!), await effect()]).toEqual([false, [3, 3]]);
  const chart = numbers((await call("GET", `/prop/exposure/getPostExposureChart/${use.id}`)).data);
  // On the first day one seeker, on the second both and the guest. The dates add up to 4 but the
  // total is 3, because the first seeker counts on both days.
  expect(chart).toEqual([1, 3, 0, 0, 0, 0, 0]);
});
