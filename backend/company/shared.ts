import { type Context, Hono } from "hono";
import { stamp } from "../clock.ts";
import { type Input, read } from "../input.ts";
import { type Backend, caller, ok, refuse, reply } from "../kit.ts";
import { addressesOf, Market } from "../market/market.ts";
import type { Company, WorkAddress } from "../market/world.ts";
import { readPage, recordsPage, table } from "../paging.ts";
import { Category, nameOf } from "../reference/dictionaries.ts";
import { placesAround } from "../reference/places.ts";
import { realNameOf } from "../team/members.ts";

export const addressOut = (company: Company, { id, lat, lon, createTime, ...address }: WorkAddress) => ({
  ...address,
  addrId: id,
  lat: String(lat),
  lon: String(lon),
  corporationId: company.id,
  corporationName: company.name,
  deleted: 0,
  createTime: stamp(createTime),
});

/** What a company's recruiters share: work addresses, and everybody's posts. */
export function companySharedRoutes(backend: Backend): Hono {
  const market = new Market(backend);
  const api = new Hono();
  const ownCompany = (c: Context) => market.companyOf(caller(backend, c));

  api.get("/company/address/selfList", (c) => {
    const company = ownCompany(c);
    return reply(table(addressesOf(company).map((address) => addressOut(company, address))));
  });

  const readAddress = (input: Input) => {
    const [lat, lon] = [input.number("lat"), input.number("lon")];
    if (Math.abs(lat) > 90 || Math.abs(lon) > 180) refuse("位置不正确");
    return {
      details: input.text("details", undefined, 200),
      mapDetails: input.text("mapDetails", undefined, 200),
      lat,
      lon,
      province: input.text("province", "", 50),
      city: input.text("city", "", 50),
      district: input.text("district", "", 50),
      street: input.text("street", "", 200),
      areaId: placesAround(lat, lon, 5000)[0]?.place.street.id ?? 0,
    };
  };

  /** One address is the default one: the one last said to be, else the first. */
  const settleDefault = (company: Company, address: WorkAddress, isDefault: boolean) => {
    if (isDefault) for (const other of company.addresses) other.beDefault = other === address ? 1 : 0;
    else if (company.addresses.length === 1) address.beDefault = 1;
  };

  api.post("/company/address/add", async (c) => {
    const company = ownCompany(c);
    const input = await read(c);
    const address: WorkAddress = {
      id: backend.nextId(),
      ...readAddress(input),
      community: input.text("community", "", 50),
      createTime: market.now,
      createBy: caller(backend, c).account.nickName ?? "",
      beDefault: 0,
    };
    company.addresses.push(address);
    settleDefault(company, address, input.int("beDefault", 0) === 1);
    return ok();
  });

  api.put("/company/address/update", async (c) => {
    const company = ownCompany(c);
    const input = await read(c);
    const id = input.int("addrId");
    const address = company.addresses.find((one) => one.id === id) ?? refuse("该地址不存在");
    Object.assign(address, readAddress(input));
    settleDefault(company, address, input.int("beDefault", 0) === 1);
    return ok();
  });

  api.get("/company/postManager", async (c) => {
    const company = ownCompany(c);
    const open = market.postsOf(company.id).filter((post) => market.isOpen(post));
    const posts = open.sort((a, b) => b.createTime - a.createTime);
    return ok(
      recordsPage(posts, readPage(await read(c)), (post) => {
        const { postAddress, avatar } = market.postInfo(post, null);
        const owner = market.account(post.belonger);
        return {
          publishPostId: post.id,
          hrName: owner && realNameOf(owner),
          postName: post.title,
          postTitle: post.title,
          createTime: stamp(post.createTime),
          address: postAddress,
          status: market.statusOf(post),
          moneyType: post.maximumMoney === 0 ? 1 : 0,
          maxMoney: post.maximumMoney,
          minMoney: post.lowestMoney,
          avatar,
          type: post.type,
          interiorPostStr: nameOf(Category.duty, owner?.recruiter?.interiorPost),
          unit: post.settlementUnit,
        };
      }),
    );
  });

  return api;
}
