import dayjs from "dayjs";
import { expect, test } from "vitest";
import { areasBelow, SERVICE_AREA } from "../reference/areas.ts";
import { goToMorning, tryOut } from "../testing.ts";

const CATERING = 301;

test("an industry's figures follow its posts: months by what is new, areas by how many companies recruit there", async () => {
  const backend = tryOut();
  const { clock, world, signIn, call } = backend;
  goToMorning(backend);
  const token = await signIn("13900000001", 1);
  const ask = async (path: string) =>
    (await call("GET", `/atlas/${path}industryId=${CATERING}`, undefined, token)).data;
  const { companies, posts } = world.market;
  const [first, second] = companies.look().map(({ id }) => id);
  const [north, south] = areasBelow(SERVICE_AREA, "STREET");
  const samples = posts.look();
  for (const { id } of companies.look()) companies.get(id)!.trade = 101;
  for (const { id } of samples) posts.delete(id);
  expect(await ask("post/chain?")).toEqual([]);

  const thisMonth = dayjs(clock.now()).startOf("month");
  let id = 0;
  const publish = (companyId = first!, area = north!, monthsAgo = 1) => {
    id++;
    const company = companies.get(companyId)!;
    company.trade = CATERING;
    company.addresses = [...company.addresses, { ...company.addresses[0]!, id, areaId: area.id }];
    const createTime = thisMonth.subtract(monthsAgo, "month").valueOf();
    const sample = samples.find((post) => post.companyId === companyId && post.type === 0)!;
    posts.set(id, { ...sample, id, addressId: id, status: 1, createTime });
  };
  for (const monthsAgo of [0, 1, 2, 2, 2]) publish(first, north, monthsAgo);
  publish(second, north);
  publish(second, south);

  const months = await ask("post/chain?");
  expect(months.map(({ chain }: { chain: number }) => chain)).toEqual([0, 0, 0, 0, 0, 0, 0, 0, 0, 3, 0]);
  expect(months.at(-1).month).toBe(thisMonth.subtract(1, "month").month() + 1);
  expect((await ask(`street/hot?cityId=${SERVICE_AREA}&`)).ratios).toEqual([
    { name: north!.name, areaId: north!.id, ratio: 100 },
    { name: south!.name, areaId: south!.id, ratio: 50 },
  ]);
  const there = await ask(`street/companys?townId=${south!.id}&`);
  expect(there.map(({ corporationId }: { corporationId: number }) => corporationId)).toEqual([second]);
});

test("companies rank by how often their open posts were looked at, occupations by what those pay", async () => {
  const { world, signIn, call } = tryOut();
  const token = await signIn("13900000001", 1);
  const { companies, posts } = world.market;
  const catering = posts
    .look()
    .filter(({ companyId, type }) => companies.get(companyId)!.trade === CATERING && type === 0);
  const first = catering[0]!;
  const second = catering.find((post) => post.companyId !== first.companyId && post.category !== first.category)!;
  for (const { id } of posts.look()) if (id !== first.id && id !== second.id) posts.delete(id);
  Object.assign(posts.get(first.id)!, { looks: 5, lowestMoney: 6, maximumMoney: 9 });
  Object.assign(posts.get(second.id)!, { looks: 7, lowestMoney: 8, maximumMoney: 12 });

  const ranked = async (path: string, key: string) =>
    (await call("GET", `/atlas/${path}?industryId=${CATERING}`, undefined, token)).data.map(
      (row: Record<string, unknown>) => row[key],
    );
  expect(await ranked("company/hot", "corporationId")).toEqual([second.companyId, first.companyId]);
  expect(await ranked("salary/top", "salary")).toEqual([10, 7.5]);
  // Three companies offer the same work, one of them for a fortune, and often.
  const isOther = ({ companyId }: typeof first) => companyId !== first.companyId && companyId !== second.companyId;
  const fair = catering.find(isOther)!;
  const boaster = catering.find((post) => isOther(post) && post.companyId !== fair.companyId)!;
  const offer = (id: number, { companyId, belonger }: typeof first, pay: number) =>
    posts.set(id, { ...first, id, companyId, belonger, lowestMoney: pay, maximumMoney: pay });
  offer(1, fair, 8);
  for (const id of [2, 3, 4]) offer(id, boaster, 320);
  expect(await ranked("salary/top", "salary")).toEqual([10, 8]);
  for (const id of [1, 2, 3, 4]) posts.delete(id);

  posts.get(second.id)!.status = 0;
  expect(await ranked("company/hot", "corporationId")).toEqual([first.companyId]);
  expect(await ranked("salary/top", "salary")).toEqual([7.5]);

  // Who keeps away from a company is not led to it, but it still counts.
  await call("POST", "/system/shieldCorporation", { corporationIds: String(first.companyId), shieldStatus: 1 }, token);
  expect(await ranked("company/hot", "corporationId")).toEqual([]);
  expect(await ranked("salary/top", "salary")).toEqual([7.5]);
});
