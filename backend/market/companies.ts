import { type Context, Hono } from "hono";
import { stamp } from "../clock.ts";
import { type Backend, caller, Input, ok, own, read, readPage, refuse, reply } from "../kit.ts";
import { Category, knows, nameOf } from "../reference/dictionaries.ts";
import { industryName } from "../reference/industries.ts";
import { posts as postCategories } from "../reference/occupations.ts";
import { placesAround } from "../reference/places.ts";
import { addressOrRefuse } from "../storage/addresses.ts";
import { payByBand, payByRequirement, postsByMonth, postsByRequirement } from "./figures.ts";
import { Market, tradeInfo } from "./market.ts";
import { joinCompany } from "./membership.ts";
import { recordsPage, table } from "./paging.ts";
import { welfares, welfaresOf } from "./welfares.ts";
import type { AlbumItem, Company, ReviewedChange, WorkAddress } from "./world.ts";

const SUGGESTIONS = 20;
const MOST_ITEMS = { 1: 20, 2: 5 } as const;
const CHANGES: Record<number, ReviewedChange> = { 1: "logo", 2: "trade", 3: "abbreviation" };

/** Uploads are named by their storage key alone, or by a full address. */
const storedAddress = (text: string) => addressOrRefuse(/^(https?:|\/)/.test(text) ? text : `/storage/${text}`);

export function companyRoutes(backend: Backend): Hono {
  const market = new Market(backend);
  const api = new Hono();
  const ownCompany = (c: Context) => market.companyOf(caller(backend, c));

  const detail = (company: Company, collected: boolean) => {
    const { registration } = company;
    return {
      corporationId: company.id,
      name: company.name,
      trade: company.trade,
      scale: company.scale,
      abbreviation: company.abbreviation,
      logo: company.logo,
      financeStage: company.financeStage,
      workStart: company.workStart,
      workEnd: company.workEnd,
      otherWelfare: company.welfares.join(","),
      welfares: welfaresOf(company.welfares),
      introduction: company.introduction,
      address: company.addresses.map(({ details, mapDetails, lat, lon }) => ({
        details,
        mapDetails,
        lat: String(lat),
        lon: String(lon),
      })),
      boss: company.seniors
        .filter(({ status }) => status === 1)
        .map(({ name, avatar, post, introduction }) => ({ bossName: name, avatar, post, introduction })),
      album: company.album.filter(({ status }) => status === 1).map(({ url, type }) => ({ url, type })),
      business: {
        name: company.name,
        legalPersonName: registration.legalPersonName,
        regCapital: `${registration.capital}万人民币`,
        regStatus: "存续",
        creditCode: registration.creditCode,
        estiblishTime: registration.founded,
      },
      breakStatus: company.breakStatus,
      overtime: company.overtime,
      breakStatusStr: nameOf(Category.restTime, company.breakStatus),
      overtimeStr: nameOf(Category.overtime, company.overtime),
      tradeInfo: tradeInfo(company.trade),
      collectStatus: collected ? 1 : 0,
    };
  };

  api.get("/company/view/", (c) => ok(detail(ownCompany(c), false)));
  api.get("/company/view/:id", (c) => {
    const company = market.company(c.req.param("id"));
    const { collected } = market.views(caller(backend, c).account.id);
    return ok(detail(company, own(collected.companies, company.id) !== undefined));
  });

  api.get("/company/checkNeedImproveInfo", (c) => {
    const company = ownCompany(c);
    return ok({
      info: !company.logo || company.scale === 0 || company.financeStage === 0,
      welfare: company.welfares.length === 0,
      introduction: company.introduction === "",
      album: company.album.length === 0,
      boss: company.seniors.length === 0,
    });
  });

  api.get("/company/editDetails", (c) => {
    const company = ownCompany(c);
    const { logo, trade, abbreviation } = company.pending;
    return ok({
      corporationId: String(company.id),
      name: company.name,
      tradeStr: industryName(company.trade),
      scale: company.scale,
      scaleStr: nameOf(Category.scale, company.scale),
      abbreviation: company.abbreviation,
      abbreviationApproved: abbreviation?.value ?? "",
      logo: company.logo,
      logoApproved: logo?.value ?? "",
      financeStage: company.financeStage,
      financeStageStr: nameOf(Category.financing, company.financeStage),
      workStart: company.workStart,
      workEnd: company.workEnd,
      otherWelfare: company.welfares.join(","),
      breakStatus: company.breakStatus,
      overtime: company.overtime,
      introduction: company.introduction,
      tradeApproved: trade?.value ?? "",
      tradeApprovedStr: trade ? industryName(Number(trade.value)) : "",
      tradeApprovedAnnex: trade?.annex ?? "",
      abbreviationApprovedAnnex: abbreviation?.annex ?? "",
      imageCount: company.album.filter(({ type }) => type === 1).length,
      videoCount: company.album.filter(({ type }) => type === 2).length,
      bossCount: company.seniors.length,
    });
  });

  // Logo, industry and short name wait for the reviewers at the desk.
  api.post("/company/approve", async (c) => {
    const company = ownCompany(c);
    const input = await read(c);
    const change = own(CHANGES, input.int("type")) ?? refuse("变更类型不正确");
    const value = input.text("newObject", undefined, 500);
    if (change === "logo") addressOrRefuse(value);
    if (change === "trade" && industryName(Number(value)) === "") refuse("请选择正确的行业");
    if (change === "abbreviation" && value.length > 20) refuse("公司简称不能超过20个字");
    const annex = input.has("annex") ? addressOrRefuse(input.text("annex")) : null;
    if (change !== "logo" && !annex) refuse("请上传变更说明");
    company.pending[change] = { value, annex, at: market.now };
    return ok();
  });

  const codeChange = (path: string, field: "scale" | "financeStage", category: number) =>
    api.put(path, async (c) => {
      const company = ownCompany(c);
      const code = (await read(c)).int(field);
      if (code === 0 || !knows(category, code)) refuse("请选择正确的选项");
      company[field] = code;
      return ok();
    });
  codeChange("/company/updateScale", "scale", Category.scale);
  codeChange("/company/updateFinanceStage", "financeStage", Category.financing);

  api.put("/company/updateIntroduction", async (c) => {
    const company = ownCompany(c);
    company.introduction = (await read(c)).text("introduction", undefined, 3000);
    return ok();
  });

  api.post("/company/welfare", async (c) => {
    const company = ownCompany(c);
    const input = await read(c);
    const code = (key: "breakStatus" | "overtime", category: number) => {
      if (!input.has(key)) return company[key];
      const value = input.int(key);
      return value === 0 || knows(category, value) ? value : refuse("请选择正确的选项");
    };
    const time = (key: "workStart" | "workEnd") => {
      const text = input.text(key, company[key], 10);
      return text === "" || /^\d{1,2}:\d{2}$/.test(text) ? text : refuse("时间格式不正确");
    };
    const ids = input.raw("otherWelfare") === undefined ? company.welfares : input.texts("otherWelfare").map(Number);
    Object.assign(company, {
      breakStatus: code("breakStatus", Category.restTime),
      overtime: code("overtime", Category.overtime),
      workStart: time("workStart"),
      workEnd: time("workEnd"),
      welfares: welfaresOf(ids).map(({ id }) => id),
    });
    return ok();
  });
  api.get("/company/welfare/groupdict", () =>
    ok(Object.fromEntries([1, 2, 3, 4].map((group) => [group, welfares.filter(({ type }) => type === group)]))),
  );

  api.get("/company/album/setlist", async (c) => {
    const company = ownCompany(c);
    const type = (await read(c)).int("type");
    return ok(
      company.album
        .filter((item) => item.type === type)
        .map(({ id, url, at, status, reason }) => ({
          albumId: id,
          fileUrl: url,
          createTime: stamp(at),
          status,
          failReasonType: reason,
          length: null,
        })),
    );
  });

  const addToAlbum = (path: string, type: AlbumItem["type"]) =>
    api.post(path, async (c) => {
      const company = ownCompany(c);
      const body: unknown = await c.req.json().catch(() => refuse("请求内容不是有效的 JSON"));
      const urls = new Input({ body }).list("body").map((item) => storedAddress(item.text("fileUrl")));
      const held = company.album.filter((item) => item.type === type).length;
      if (held + urls.length > MOST_ITEMS[type]) refuse(`最多上传${MOST_ITEMS[type]}个`);
      for (const url of urls) {
        company.album.push({ id: backend.nextId(), type, url, status: 0, reason: null, at: market.now });
      }
      return ok();
    });
  addToAlbum("/company/album/addImages", 1);
  addToAlbum("/company/album/addVideos", 2);

  api.delete("/company/album/del", async (c) => {
    const company = ownCompany(c);
    const id = (await read(c)).int("albumId");
    const at = company.album.findIndex((item) => item.id === id);
    if (at === -1) refuse("该文件不存在");
    company.album.splice(at, 1);
    return ok();
  });

  const readSenior = (input: Input) => ({
    avatar: storedAddress(input.text("avatar", undefined, 500)),
    name: input.text("bossName", undefined, 30),
    introduction: input.text("introduction", undefined, 1000),
    post: input.text("post", undefined, 50),
  });

  api.post("/company/boss", async (c) => {
    const company = ownCompany(c);
    const senior = readSenior(await read(c));
    if (company.seniors.some(({ name }) => name === senior.name)) refuse("该高管已存在");
    const createBy = caller(backend, c).account.nickName ?? "";
    company.seniors.push({ id: backend.nextId(), ...senior, status: 0, reason: null, at: market.now, createBy });
    return ok();
  });

  // Nothing but the name says which refused profile comes back.
  api.post("/company/boss/resubmit", async (c) => {
    const company = ownCompany(c);
    const senior = readSenior(await read(c));
    const known = company.seniors.find(({ name }) => name === senior.name) ?? refuse("该高管不存在");
    if (known.status === 0) refuse("高管介绍正在审核中，请等待审核后再修改");
    Object.assign(known, senior, { status: 0, reason: null, at: market.now });
    return ok();
  });

  api.get("/company/boss/list", (c) => {
    const company = ownCompany(c);
    return ok(
      company.seniors.map(({ id, name, at, ...senior }) => ({
        ...senior,
        bossId: id,
        corporationId: company.id,
        bossName: name,
        deleted: 0,
        createTime: stamp(at),
      })),
    );
  });

  api.delete("/company/boss/:id", (c) => {
    const company = ownCompany(c);
    const at = company.seniors.findIndex(({ id }) => String(id) === c.req.param("id"));
    if (at === -1) refuse("该高管不存在");
    company.seniors.splice(at, 1);
    return ok();
  });

  api.get("/company/address/selfList", (c) => {
    const company = ownCompany(c);
    const addresses = [...company.addresses].sort((a, b) => b.beDefault - a.beDefault);
    return reply(
      table(
        addresses.map(({ id, lat, lon, createTime, ...address }) => ({
          ...address,
          addrId: id,
          lat: String(lat),
          lon: String(lon),
          corporationId: company.id,
          corporationName: company.name,
          deleted: 0,
          createTime: stamp(createTime),
        })),
      ),
    );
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

  /** An invitation is for whoever's record holds its code, and is answered once. */
  const invitationOf = (c: Context, code: string) => {
    const { account } = caller(backend, c);
    const invitation = own(market.data.invitations, code);
    const recruiter = account.recruiter;
    if (!invitation || !recruiter || recruiter.invitedBy !== code || invitation.state !== "pending")
      refuse("邀请不存在或已失效");
    return { invitation, account, recruiter, company: market.company(invitation.companyId) };
  };

  api.get("/company/colleague/invite/view/:code", (c) => {
    const { invitation, company } = invitationOf(c, c.req.param("code"));
    return ok({
      trade: industryName(company.trade),
      scale: nameOf(Category.scale, company.scale),
      innerPost: invitation.innerPost,
      cname: company.name,
      logo: company.logo,
      inviteUserName: market.account(invitation.inviterId)?.nickName ?? "",
      financeStage: nameOf(Category.financing, company.financeStage),
    });
  });

  api.put("/company/colleague/invite/join", async (c) => {
    const input = await read(c);
    const { invitation, account, recruiter, company } = invitationOf(c, input.text("inviteId"));
    const outName = input.text("name", undefined, 30);
    const avatar = storedAddress(input.text("avatar"));
    account.email = input.text("email", "", 100) || account.email;
    account.nickName ??= outName;
    joinCompany(account, company, invitation.innerPost);
    Object.assign(recruiter, { outName, avatar, step: 0 });
    invitation.state = "joined";
    return ok();
  });

  api.put("/company/colleague/invite/refuse", async (c) => {
    const { invitation, recruiter } = invitationOf(c, (await read(c)).text("inviteId"));
    Object.assign(recruiter, { invitedBy: null, step: 1 });
    invitation.state = "refused";
    return ok();
  });

  api.get("/company/postManager", async (c) => {
    const company = ownCompany(c);
    const posts = market.postsOf(company.id).sort((a, b) => b.createTime - a.createTime);
    return ok(
      recordsPage(posts, readPage(await read(c)), (post) => {
        const { postName, postAddress, avatar, outName } = market.postInfo(post, null);
        return {
          publishPostId: post.id,
          hrName: outName,
          postName,
          postTitle: post.title,
          createTime: stamp(post.createTime),
          address: postAddress,
          status: market.statusOf(post),
          moneyType: post.maximumMoney === 0 ? 1 : 0,
          maxMoney: post.maximumMoney,
          minMoney: post.lowestMoney,
          avatar,
          type: post.type,
          unit: post.settlementUnit,
        };
      }),
    );
  });

  const companiesNamed = (key: string) =>
    key === ""
      ? []
      : Object.values(market.data.companies).filter((one) => one.name.includes(key) || one.abbreviation.includes(key));

  api.get("/company/simplelist", async (c) => {
    const found = companiesNamed((await read(c)).text("name", "", 100)).slice(0, SUGGESTIONS);
    return reply(table(found.map(({ id, name }) => ({ cid: id, name }))));
  });

  // Companies by their name, then those with an open post of that name.
  api.get("/company/searchByPost", async (c) => {
    const key = (await read(c)).text("key", "", 100);
    const hiring = Object.values(market.data.posts)
      .filter((post) => key !== "" && post.title.includes(key) && market.isOpen(post))
      .map((post) => market.company(post.companyId));
    const found = [...new Set([...companiesNamed(key), ...hiring])];
    return reply(table(found.map((company) => market.companyRow(company))));
  });

  // Suggestions while typing: posts are type 1, companies type 2.
  api.get("/company/search", async (c) => {
    const key = (await read(c)).text("key", "", 100).toLowerCase();
    const isOffered = new Set(Object.values(market.data.posts).map((post) => post.category));
    const posts = postCategories.filter(({ code, name }) => isOffered.has(code) && name.toLowerCase().includes(key));
    const rows = [
      ...posts.map(({ code, name }) => ({ id: code, code, name, remark: null, type: 1 })),
      ...companiesNamed(key).map(({ id, abbreviation }) => ({
        id,
        code: id,
        name: abbreviation,
        remark: null,
        type: 2,
      })),
    ];
    return reply(table(key === "" ? [] : rows.slice(0, SUGGESTIONS)));
  });

  api.get("/company/businessInfo", async (c) => ok(businessInfo(market.company((await read(c)).int("corporationId")))));

  const openPosts = (id: string | number) =>
    market.postsOf(market.company(id).id).filter((post) => market.isOpen(post));

  api.get("/company/census/post/chart/count/:id", (c) => {
    const months = postsByMonth(market.postsOf(market.company(c.req.param("id")).id), market.now);
    return ok({ xdata: months.map(({ month }) => String(month)), ydata: months.map(({ count }) => count) });
  });
  api.get("/company/census/post/chart/percentage", async (c) => {
    const input = await read(c);
    return ok(postsByRequirement(openPosts(input.int("corporationId")), requirementOf(input)));
  });
  api.get("/company/census/post/chart/salary/percentage", async (c) => {
    const input = await read(c);
    return ok(payByRequirement(openPosts(input.int("corporationId")), requirementOf(input)));
  });
  api.get("/company/census/post/chart/salary/:id", (c) => ok(payByBand(openPosts(c.req.param("id")))));

  return api;
}

const requirementOf = (input: Input) => (input.int("handleType") === 1 ? "experience" : "background");

function businessInfo({ id, name, abbreviation, scale, trade, addresses, registration }: Company) {
  const { legalPersonName, capital, founded, creditCode, insured, formerNames } = registration;
  const seat = addresses.find(({ beDefault }) => beDefault === 1) ?? addresses[0];
  const none = null;
  return {
    id,
    corporationId: id,
    historyNames: formerNames.join("、"),
    cancelDate: none,
    regStatus: "存续",
    regCapital: `${capital}万人民币`,
    city: seat?.city ?? "",
    staffNumRange: nameOf(Category.scale, scale),
    bondNum: none,
    industry: industryName(trade),
    bondName: none,
    revokeDate: none,
    type: "1",
    updateTimes: none,
    legalPersonName,
    revokeReason: none,
    compForm: none,
    regNumber: creditCode.slice(2, 17),
    creditCode,
    property3: none,
    usedBondName: none,
    approvedTime: founded,
    fromTime: founded,
    socialStaffNum: String(insured),
    actualCapitalCurrency: "人民币",
    alias: abbreviation,
    companyOrgType: "有限责任公司（自然人投资或控股）",
    cancelReason: none,
    orgNumber: `${creditCode.slice(8, 16)}-${creditCode.slice(16, 17)}`,
    toTime: "长期",
    actualCapital: `${Math.round(capital * 0.6)}万人民币`,
    estiblishTime: founded,
    regInstitute: `${seat?.district ?? "廊坊市"}市场监督管理局`,
    businessScope: `${industryName(trade)}相关的技术开发、技术服务、经营与销售；企业管理咨询。（依法须经批准的项目，经相关部门批准后方可开展经营活动）`,
    taxNumber: creditCode,
    regLocation: seat ? `${seat.province}${seat.city}${seat.district}${seat.mapDetails}${seat.details}` : "",
    regCapitalCurrency: "人民币",
    tags: "存续",
    district: seat?.district ?? "",
    bondType: none,
    name,
    percentileScore: none,
    industryAll: `${tradeInfo(trade).pname}/${industryName(trade)}`,
    isMicroEnt: scale <= 2 ? "1" : "0",
    base: "冀",
  };
}
