/*
 * Answers requests about the work addresses a company's recruiters share, and lists its posts for
 * colleagues. Handlers find the company through the caller, so a request has no say in which
 * company it touches. Adding and updating take the same path: readAddress checks the input and
 * settles the place, rewrite puts the words on the address, and settleDefault runs last because it
 * looks at the finished list. Addresses live on the company object itself, and addressOut turns
 * them into what the app reads.
 */
import type { Context } from "hono";
import { plainLine } from "../account/names.ts";
import { stamp } from "../clock.ts";
import { Api } from "../contract.ts";
import { type Input, read } from "../input.ts";
import { type Backend, type Caller, caller, ok, refuse, reply } from "../kit.ts";
import { addressesOf, Market } from "../market/market.ts";
import { dutyOf, isAdministrator, realNameOf } from "../market/membership.ts";
import { openPostsOf } from "../market/post_search.ts";
import { postOut, siteOf } from "../market/serializers.ts";
import { rewrite, withLastWords } from "../market/text_review.ts";
import type { Company, Place, WorkAddress } from "../market/world.ts";
import { readPage, recordsPage, table } from "../paging.ts";
import { pinFor, placeFound, placeOf } from "../reference/places.ts";
import { move } from "./moves.ts";

/** Work addresses of one recruiter. */
const MOST_ADDRESSES = 100;

/** What others read of a new address if it is refused. */
const NOWHERE = { details: "", mapDetails: "", province: "", city: "", district: "", street: "", community: "" };

/**
 * Starts from withLastWords, so recruiters get the latest words of an address. The coordinates and
 * the maker go out as texts, and an address without a maker has an empty createBy.
 */
export function addressOut(company: Company, address: WorkAddress) {
  const now = withLastWords(address);
  // Naming review and community here keeps them out of the reply. Whatever else an address holds
  // passes through the spread, so a new field on WorkAddress reaches the app unless it is taken
  // out here too.
  const { id, maker, review: _, community: __, lat, lon, createTime, ...place } = now;
  return {
    ...place,
    mapDetails: siteOf(now),
    addrId: id,
    lat: String(lat),
    lon: String(lon),
    corporationId: company.id,
    corporationName: company.name,
    deleted: 0,
    createTime: stamp(createTime),
    createBy: String(maker ?? ""),
  };
}

/** What a company's recruiters share: work addresses, and everybody's posts. */
export function companySharedRoutes(backend: Backend): Api {
  const market = new Market(backend);
  const api = new Api();
  const ownCompany = (c: Context) => market.companyOf(caller(backend, c));

  api.get("/company/address/selfList", (c) => {
    const company = ownCompany(c);
    return reply(table(addressesOf(company).map((address) => addressOut(company, address))));
  });

  const readAddress = (input: Input<"details" | "mapDetails" | "lat" | "lon">) => {
    const [lat, lon] = [input.number("lat"), input.number("lon")];
    // Both limits are included: a latitude of 90 passes, 90.1 is refused.
    if (Math.abs(lat) > 90 || Math.abs(lon) > 180) refuse("位置不正确");
    const details = input.text("details", undefined, 200, plainLine);
    const mapDetails = input.text("mapDetails", undefined, 200, plainLine);
    // The pin's coordinates are what gets stored, not the ones sent.
    const pin = pinFor(mapDetails + details, { lat, lon });
    // Without a place, province, city and district become empty texts and areaId 0, and the
    // address is still accepted.
    const place = placeOf(mapDetails, pin);
    // As the map has it: cards show the province and the city as the app's own.
    const { pname = "", cityname = "", adname = "" } = place ? placeFound(place) : {};
    return {
      details,
      mapDetails,
      lat: pin.lat,
      lon: pin.lon,
      province: pname,
      city: cityname,
      district: adname,
      street: mapDetails,
      areaId: place?.street.id ?? 0,
    };
  };

  /** The default address: the one that the administrator has chosen, else the first. */
  const settleDefault = ({ account }: Caller, company: Company, address: WorkAddress, input: Input<"beDefault">) => {
    // From anybody but an administrator beDefault counts for nothing, yet a company's first
    // address becomes the default whoever adds it. Sending 0 doesn't take the default away.
    const isDefault = input.int("beDefault", 0) === 1 && isAdministrator(account);
    // Compares by identity, so the address must already be in the company's list. Clearing the
    // others in the same pass leaves one default.
    if (isDefault) for (const other of company.addresses) other.beDefault = other === address ? 1 : 0;
    else if (company.addresses.length === 1) address.beDefault = 1;
  };

  api.post("/company/address/add", async (c) => {
    const me = caller(backend, c);
    const company = market.companyOf(me);
    const input = await read(c);
    // The limit is each recruiter's own: whoever has made 100 is refused the next, however few the
    // colleagues have.
    const own = company.addresses.filter(({ maker }) => maker === me.account.id);
    if (own.length >= MOST_ADDRESSES) refuse(`最多添加${MOST_ADDRESSES}个地址`);
    const place = { ...readAddress(input), community: input.text("community", "", 50, plainLine) };
    // NOWHERE comes after place and blanks its texts, which leaves the coordinates and areaId. The
    // real words arrive through rewrite below.
    const address: WorkAddress = {
      id: backend.nextId(),
      ...place,
      ...NOWHERE,
      createTime: market.now,
      maker: me.account.id,
      beDefault: 0,
    };
    company.addresses = [...company.addresses, address];
    rewrite<Place>(market, company, address, place, me.account.id);
    settleDefault(me, company, address, input);
    return ok();
  });

  api.put("/company/address/update", async (c) => {
    const me = caller(backend, c);
    const company = market.companyOf(me);
    const input = await read(c);
    const id = input.int("addrId");
    // Searches the caller's own company, so another company's address id counts as not existing.
    const address = company.addresses.find((one) => one.id === id) ?? refuse("该地址不存在");
    if (address.maker !== me.account.id && !isAdministrator(me.account)) refuse("只能修改自己创建的地址", 403);
    const now = withLastWords(address);
    // siteOf gives mapDetails the form in which addressOut sent it, so a site that comes back
    // untouched compares equal below.
    const changes = input.changing({ ...now, mapDetails: siteOf(now) });
    const place = readAddress(changes);
    address.community ??= ""; // which a refusal has to bring back
    const { mapDetails, community = "" } = now;
    // With the site unchanged, the stored mapDetails is written back instead of its siteOf form.
    const isThere = place.mapDetails === siteOf(now);
    const text = {
      ...place,
      ...(isThere && { mapDetails }),
      community: changes.text("community", isThere ? community : "", 50, plainLine), // the old one belonged to the old place
    };
    move(backend, company, address, () => rewrite<Place>(market, company, address, text, me.account.id));
    // Reads the request itself, not the merged changes, so a default set earlier isn't taken for a
    // new choice.
    settleDefault(me, company, address, input);
    return ok();
  });

  api.get("/company/postManager", async (c) => {
    const company = ownCompany(c);
    const paused = market.postsOf(company.id).filter((post) => market.isPaused(post)); // colleagues can open them again
    // Newest first, and of equal times the lower id, which keeps the pages in a fixed order. Times
    // 5, 9, 9 with ids 1, 8, 3 come out as 3, 8, 1.
    const posts = [...openPostsOf(market, company.id), ...paused].sort(
      (a, b) => b.createTime - a.createTime || a.id - b.id,
    );
    return ok(
      recordsPage(posts, readPage(await read(c)), (post) => {
        const { postAddress, avatar } = postOut(market, post, null);
        const owner = market.account(post.belonger);
        // A post whose owner isn't found still gets its row, without hrName and interiorPostStr.
        // moneyType is 1 exactly when maximumMoney is 0.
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
          interiorPostStr: owner?.recruiter && dutyOf(owner.recruiter),
          unit: post.settlementUnit,
        };
      }),
    );
  });

  return api;
}
