import { Category, ReviewStatus } from "../../src/shared/codes.ts";
import { Level } from "../../src/shared/kind_search.ts";
import { day } from "../clock.ts";
import { Api } from "../contract.ts";
import { Input, read } from "../input.ts";
import { isInvented } from "../invented.ts";
import { type Backend, type Caller, caller, ok, own, reply } from "../kit.ts";
import { table } from "../paging.ts";
import { nameOf } from "../reference/dictionaries.ts";
import { industriesCalled, industryName } from "../reference/industries.ts";
import { kinds, type Occupation } from "../reference/occupations.ts";
import { welfaresOf } from "../reference/welfares.ts";
import { offeredFor } from "../search/typed.ts";
import type { DeepReadonly } from "../store/table.ts";
import { payByBand, payByRequirement, postsByMonth, postsByRequirement } from "./charts.ts";
import { ofKind } from "./lists.ts";
import { addressesOf, Market } from "./market.ts";
import { findPosts, openPostsOf, type PostWish, SEARCH_SIZE } from "./post_search.ts";
import { companyRow, doorOf, siteOf, tradeInfo } from "./serializers.ts";
import type { Company, Registration } from "./world.ts";

const SUGGESTIONS = 20;

/** Companies for everybody: search, details and charts. */
export function companyRoutes(backend: Backend): Api {
  const market = new Market(backend);
  const api = new Api();

  const detail = (company: DeepReadonly<Company>, collected: boolean) => {
    const registration = registrationOf(market, company);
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
      address: addressesOf(company)
        .filter(({ mapDetails }) => mapDetails !== "") // a new one that was refused
        .map((one) => ({
          details: one.details,
          mapDetails: siteOf(one),
          lat: String(one.lat),
          lon: String(one.lon),
        })),
      boss: company.seniors
        .flatMap((senior) => (senior.status === ReviewStatus.passed ? senior : (senior.passed ?? [])))
        .map(({ name, avatar, post, introduction }) => ({ bossName: name, avatar, post, introduction })),
      album: company.album
        .filter(({ status }) => status === ReviewStatus.passed)
        .map(({ url, type }) => ({ url, type })),
      business: registration && {
        name: company.name,
        legalPersonName: registration.legalPersonName,
        regCapital: inYuan(registration.capital),
        regStatus: registration.status,
        creditCode: registration.creditCode,
        estiblishTime: registration.founded,
      },
      licenceCheckedAt: licenceCheckedOn(company),
      breakStatus: company.breakStatus,
      overtime: company.overtime,
      breakStatusStr: nameOf(Category.restTime, company.breakStatus),
      overtimeStr: nameOf(Category.overtime, company.overtime),
      tradeInfo: tradeInfo(company.trade),
      collectStatus: collected ? 1 : 0,
    };
  };

  api.get("/company/view/", (c) => ok(detail(market.companyOf(caller(backend, c)), false)));
  api.get("/company/view/:id", (c) => {
    const company = market.company(c.req.param("id"));
    const { collected } = market.marks(caller(backend, c).account.id);
    return ok(detail(company, own(collected.companies, company.id) !== undefined));
  });

  api.get("/company/simplelist", async (c) => {
    const found = market.companiesKnownBy((await read(c)).text("name", "", 100));
    return reply(table(found.map(({ id, name }) => ({ cid: id, name }))));
  });

  /** Leaves out companies that the caller has blocked. */
  const isShownTo = (me: Caller) => {
    const { shielded } = market.marks(me.account.id);
    return ({ id }: Company) => own(shielded, id) === undefined;
  };

  // Companies by name, then those with matching posts.
  api.get("/company/searchByPost", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    const key = input.text("key", "", 100);
    const named = market.companiesNamed(key).filter(isShownTo(me));
    const isEnough = key === "" || named.length >= SEARCH_SIZE;
    const hiring = isEnough ? [] : findPosts(market, me, new Input<PostWish>({ key }));
    const trades = JSON.stringify(isEnough ? [] : industriesCalled(key));
    const sql =
      "SELECT DISTINCT company FROM open_posts WHERE industry IN (SELECT value FROM json_each(:trades)) AND until > :now";
    const ofTrade = backend.store.select<{ company: number }>(sql, { trades, now: market.now });
    const hirers = [...ofTrade, ...hiring].map((one) => market.company(one.company)).filter(isShownTo(me));
    const found = [...new Set([...named, ...hirers])];
    return reply(table(found.slice(0, SEARCH_SIZE).map(companyRow)));
  });

  // Autocomplete: posts are type 1, companies type 2.
  api.get("/company/search", async (c) => {
    const me = caller(backend, c);
    const key = (await read(c)).text("key", "", 100);
    const offered = "SELECT 1 FROM open_posts WHERE trade = :trade AND kind = :kind AND until > :now LIMIT 1";
    const isOffered = (code: number) => backend.store.select(offered, { ...ofKind(code), now: market.now }).length > 0;
    const named = [...kinds.answersTo(key)].flatMap(([kind, level]) => (level > Level.holds ? kind : []));
    const others = offeredFor(key).filter((kind) => !named.includes(kind));
    const row = (code: number, name: string, type: number) => ({ id: code, code, name, remark: null, type });
    const postRows = (found: readonly Occupation[]) =>
      found.filter(({ code }) => isOffered(code)).map(({ code, name }) => row(code, name, 1));
    const rows = [
      ...postRows(named),
      ...market
        .companiesNamed(key)
        .filter(isShownTo(me))
        .map(({ id, abbreviation }) => row(id, abbreviation, 2)),
      ...postRows(others),
    ];
    return reply(table(rows.slice(0, SUGGESTIONS)));
  });

  api.get("/company/businessInfo", async (c) => {
    const company = market.company((await read(c)).int("corporationId"));
    return ok(businessInfo(company, registrationOf(market, company)));
  });

  const openPosts = (id: string | number) => openPostsOf(market, market.company(id).id);

  api.get("/company/census/post/chart/count/:id", (c) => {
    const posts = market.postsOf(market.company(c.req.param("id")).id);
    const months = postsByMonth(
      posts.map(({ createTime }) => createTime),
      market.now,
    );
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

const requirementOf = (input: Input<"handleType">) => (input.int("handleType") === 1 ? "experience" : "background");

const licenceCheckedOn = ({ licenceCheckedAt }: Company) => (licenceCheckedAt ? day(licenceCheckedAt) : null);

const inYuan = (capital: number) => `${capital}万人民币`;

/** None where nobody has asked the register. Of the sample town's entries only some is stored, and the rest made up here. */
function registrationOf({ backend }: Market, company: DeepReadonly<Company>): DeepReadonly<Registration> | undefined {
  const { registration, trade } = company;
  if (!registration || !isInvented(backend.world)) return registration;
  const [seat] = addressesOf(company);
  return {
    status: "存续",
    form: "有限责任公司（自然人投资或控股）",
    approved: registration.founded,
    until: "长期",
    office: `${seat?.district ?? ""}市场监督管理局`,
    seat: seat && `${seat.province}${seat.city}${doorOf(seat)}`,
    scope: `${industryName(trade)}相关的技术开发、技术服务、经营与销售；企业管理咨询。（依法须经批准的项目，经相关部门批准后方可开展经营活动）`,
    ...registration,
  };
}

function businessInfo(company: DeepReadonly<Company>, registration: DeepReadonly<Partial<Registration>> = {}) {
  const { id, name, abbreviation, scale, trade } = company;
  const { capital, founded, creditCode, status } = registration;
  const [seat] = addressesOf(company);
  const none = null;
  return {
    id,
    corporationId: id,
    historyNames: registration.formerNames?.join("、"),
    cancelDate: none,
    regStatus: status,
    regCapital: capital && inYuan(capital),
    city: seat?.city ?? "",
    staffNumRange: nameOf(Category.scale, scale),
    bondNum: none,
    industry: industryName(trade),
    bondName: none,
    revokeDate: none,
    type: "1",
    updateTimes: none,
    legalPersonName: registration.legalPersonName,
    revokeReason: none,
    compForm: none,
    regNumber: none,
    creditCode,
    property3: none,
    usedBondName: none,
    approvedTime: registration.approved,
    fromTime: founded,
    socialStaffNum: registration.insured,
    actualCapitalCurrency: none,
    alias: abbreviation,
    companyOrgType: registration.form,
    cancelReason: none,
    orgNumber: creditCode && `${creditCode.slice(8, 16)}-${creditCode.slice(16, 17)}`,
    toTime: registration.until,
    actualCapital: none,
    estiblishTime: founded,
    regInstitute: registration.office,
    businessScope: registration.scope,
    taxNumber: creditCode,
    regLocation: registration.seat,
    regCapitalCurrency: capital && "人民币",
    tags: status,
    district: seat?.district ?? "",
    bondType: none,
    name,
    percentileScore: none,
    industryAll: `${tradeInfo(trade).pname}/${industryName(trade)}`,
    isMicroEnt: none,
    base: none,
    licenceCheckedAt: licenceCheckedOn(company),
  };
}
