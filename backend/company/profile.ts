/*
 * Serves the routes by which a company's administrator reads and edits its public profile. Scale,
 * financing, working hours and benefits take effect at once. A new logo, trade or short name only
 * goes into `pending`, album items and seniors are stored as waiting, and the introduction goes
 * through `rewrite`; the review desk decides on these later. Routes that edit directly fetch the
 * company through `companyToChange`, which also writes the audit log, while plain reads use
 * `ownCompany`.
 */
import type { Context } from "hono";
import { legible } from "../../src/shared/as_seen.ts";
import { AlbumType, Category, CompanyChange, ReviewStatus } from "../../src/shared/codes.ts";
import { personsName, plainLine } from "../account/names.ts";
import { stamp } from "../clock.ts";
import { Api, type Sent } from "../contract.ts";
import { Input, read } from "../input.ts";
import { type Backend, caller, ok, own, refuse } from "../kit.ts";
import { Market } from "../market/market.ts";
import { rewrite, withLastWords } from "../market/text_review.ts";
import type { AlbumItem, ReviewedChange } from "../market/world.ts";
import { knows, nameOf } from "../reference/dictionaries.ts";
import { industryName } from "../reference/industries.ts";
import { welfares, welfaresOf } from "../reference/welfares.ts";
import { claimFile, releaseFile } from "../storage/addresses.ts";
import { Members } from "../team/members.ts";

/**
 * Counted separately for each type, with refused and waiting items included.
 */
const MOST_ITEMS = { [AlbumType.picture]: 20, [AlbumType.video]: 5 } as const;
const MOST_SENIORS = 50;
/**
 * Translates the codes that clients send into the keys of `company.pending`.
 */
const CHANGES: Record<number, ReviewedChange> = {
  [CompanyChange.logo]: "logo",
  [CompanyChange.industry]: "trade",
  [CompanyChange.shortName]: "abbreviation",
};

const isRefused = ({ status }: { status: ReviewStatus }) => status === ReviewStatus.refused;

/** A company's public profile, edited by its administrator. */
export function companyProfileRoutes(backend: Backend): Api {
  const market = new Market(backend);
  const members = new Members(backend);
  const api = new Api();
  const ownCompany = (c: Context) => market.companyOf(caller(backend, c));
  /** The company to change; writes to its audit log. */
  const companyToChange = (c: Context) => {
    // The right to manage the company is checked before the change is noted.
    const me = caller(backend, c);
    const company = market.companyToManage(me);
    members.noteChange(me.account);
    return company;
  };
  // Claims the uploaded file in the caller's name and gives back the address to store; `kind` is
  // passed only for videos.
  const fileIn = <K extends string>(c: Context, input: Input<K>, key: K, kind?: "video") =>
    claimFile(backend, caller(backend, c), input.text(key), kind);

  api.get("/company/checkNeedImproveInfo", (c) => {
    const company = ownCompany(c);
    // True means that something is still to be filled in. `every` is true of an empty list, so an
    // album counts as missing if it has no items or only refused ones; a single waiting picture is
    // enough to clear the flag.
    return ok({
      info: !company.logo || company.scale === 0 || company.financeStage === null,
      welfare: company.welfares.length === 0,
      introduction: company.introduction === "",
      album: company.album.every(isRefused),
      boss: company.seniors.every(isRefused),
    });
  });

  api.get("/company/editDetails", (c) => {
    const company = ownCompany(c);
    // Only a request that still waits is shown as under way. A refused one stays in `pending` as
    // well, but is reported under `refusals`.
    const awaiting = (change: ReviewedChange) => {
      const asked = company.pending[change];
      return asked?.refused === undefined ? asked : undefined;
    };
    const [logo, trade, abbreviation] = [awaiting("logo"), awaiting("trade"), awaiting("abbreviation")];
    // Both counts below include items that wait or were refused, so they match what the upload
    // limit counts.
    const photos = company.album.filter(({ type }) => type === AlbumType.picture);
    const videos = company.album.filter(({ type }) => type === AlbumType.video);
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
      introduction: withLastWords(company).introduction,
      tradeApproved: trade?.value ?? "",
      tradeApprovedStr: trade ? industryName(Number(trade.value)) : "",
      tradeApprovedAnnex: trade?.annex ?? "",
      abbreviationApprovedAnnex: abbreviation?.annex ?? "",
      imageCount: photos.length,
      videoCount: videos.length,
      bossCount: company.seniors.length,
      isImageRefused: photos.some(isRefused),
      isVideoRefused: videos.some(isRefused),
      isBossRefused: company.seniors.some(isRefused),
      refusals: Object.entries(CHANGES).flatMap(([type, change]) => {
        // The defaults stand in for a kind without a request, which then yields nothing, as
        // `refused` is undefined. A trade's value is a code, so its name is looked up for display.
        const { value = "", refused, isRead = false } = company.pending[change] ?? {};
        const name = change === "trade" ? industryName(Number(value)) : value;
        return refused === undefined ? [] : [{ type: Number(type), newObject: value, name, cause: refused, isRead }];
      }),
    });
  });

  // A code that isn't in `CHANGES` ends the request here, so callers can use the result as a key
  // of `pending`.
  const changeIn = (input: Input<"type">) => own(CHANGES, input.int("type")) ?? refuse("变更类型不正确");

  // Logo, industry and short name need a review.
  api.post("/company/approve", async (c) => {
    // Nothing is noted in the audit log yet, since the profile stays as it is until the desk
    // passes the request; the entry is written then.
    const company = market.companyToManage(caller(backend, c));
    const input = await read(c);
    const change = changeIn(input);
    // For a logo the value is the address of a claimed file, for the others it is text: a short
    // name, or an industry code in digits.
    const value = change === "logo" ? fileIn(c, input, "newObject") : legible(input.text("newObject"));
    if (change === "abbreviation") plainLine(value);
    // An unknown code has an empty name, which is how it is recognised.
    if (change === "trade" && industryName(Number(value)) === "") refuse("请选择正确的行业");
    if (change === "abbreviation" && value.length > 20) refuse("公司简称不能超过20个字");
    const annex = input.has("annex") ? fileIn(c, input, "annex") : null;
    // A logo may come without a paper; trade and short name may not.
    if (change !== "logo" && !annex) refuse("请上传变更说明");
    // Runs after all the checks, so a rejected form leaves the earlier request in place. A kind
    // has one slot, and whatever was in it, waiting or refused, gives way.
    const { value: earlier, annex: paper } = company.pending[change] ?? {};
    for (const address of [earlier, paper]) releaseFile(backend, address);
    // Written as a new object, without `refused` or `isRead`, which makes the request a waiting
    // one again.
    company.pending[change] = { value, annex, at: market.now };
    return ok();
  });

  api.put("/company/approve/read", async (c) => {
    const { pending } = market.companyToManage(caller(backend, c));
    const asked = pending[changeIn(await read(c))];
    // A waiting request isn't marked: the desk keeps the other fields when it refuses, so the mark
    // would make a fresh refusal look as if it had been read.
    if (asked?.refused !== undefined) asked.isRead = true;
    return ok();
  });

  // Scale and financing stage differ only in path, field and dictionary, so one helper registers
  // both routes.
  const codeChange = (
    path: "/company/updateScale" | "/company/updateFinanceStage",
    field: "scale" | "financeStage",
    category: number,
  ) =>
    api.put(path, async (c) => {
      const company = companyToChange(c);
      const code = (await read(c)).int(field);
      // Here 0 means that nothing was chosen, as in the check for missing information, so it can't
      // be picked again.
      if (code === 0 || !knows(category, code)) refuse("请选择正确的选项");
      company[field] = code;
      return ok();
    });
  codeChange("/company/updateScale", "scale", Category.scale);
  codeChange("/company/updateFinanceStage", "financeStage", Category.financing);

  api.put("/company/updateIntroduction", async (c) => {
    const company = companyToChange(c);
    const introduction = (await read(c)).lines("introduction", undefined, 3000);
    // Not assigned directly: `rewrite` takes the words with their writer's id, so that they can be
    // reviewed.
    rewrite(market, company, company, { introduction }, caller(backend, c).account.id);
    return ok();
  });

  api.post("/company/welfare", async (c) => {
    const company = companyToChange(c);
    const input = await read(c);
    // A field that wasn't sent keeps its present value. Unlike scale, 0 is accepted here, which
    // lets the choice be cleared.
    const code = (key: "breakStatus" | "overtime", category: number) => {
      if (!input.has(key)) return company[key];
      const value = input.int(key);
      return value === 0 || knows(category, value) ? value : refuse("请选择正确的选项");
    };
    // Only a missing list keeps the present benefits; one that was sent replaces them all.
    const ids = input.raw("otherWelfare") === undefined ? company.welfares : input.texts("otherWelfare").map(Number);
    // All values are worked out before `Object.assign` writes the first, so one wrong option
    // leaves every field as it was.
    Object.assign(company, {
      breakStatus: code("breakStatus", Category.restTime),
      overtime: code("overtime", Category.overtime),
      workStart: input.time("workStart", company.workStart),
      workEnd: input.time("workEnd", company.workEnd),
      welfares: welfaresOf(ids).map(({ id }) => id),
    });
    return ok();
  });
  const welfaresIn = (group: number) => welfares.filter(({ type }) => type === group);
  api.get("/company/welfare/groupdict", () =>
    ok({ 1: welfaresIn(1), 2: welfaresIn(2), 3: welfaresIn(3), 4: welfaresIn(4) }),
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

  const addToAlbum = (path: "/company/album/addImages" | "/company/album/addVideos", type: AlbumItem["type"]) =>
    api.post(path, async (c) => {
      const company = companyToChange(c);
      // The body is a bare array, so it is wrapped under the key "body" for `Input` to read it as
      // a list.
      const body: unknown = await c.req.json().catch(() => refuse("请求内容不是有效的 JSON"));
      const held = company.album.filter((item) => item.type === type);
      const sent = new Input<"body" | `body.${Sent<"/company/album/addImages">}`>({ body })
        .list("body")
        .map((item) => fileIn(c, item, "fileUrl", type === AlbumType.video ? "video" : undefined));
      // Files already in the album are skipped, and the set drops repeats within one request.
      const urls = new Set(sent.filter((url) => held.every((item) => item.url !== url)));
      // With 18 pictures held, sending 3 of which one is already there adds 2 and reaches 20,
      // which is allowed; 3 new ones would make 21. Sending only files that are held succeeds even
      // when the album is full.
      if (urls.size > 0 && held.length + urls.size > MOST_ITEMS[type]) refuse(`最多上传${MOST_ITEMS[type]}个`);
      // Shared by all files of one request, so they have the same time; only id and address
      // differ.
      const item = { type, status: ReviewStatus.waits, reason: null, at: market.now } as const;
      company.album = [...company.album, ...[...urls].map((url) => ({ id: backend.nextId(), url, ...item }))];
      return ok();
    });
  addToAlbum("/company/album/addImages", AlbumType.picture);
  addToAlbum("/company/album/addVideos", AlbumType.video);

  api.delete("/company/album/del", async (c) => {
    const company = companyToChange(c);
    const id = (await read(c)).int("albumId");
    // Released while the item can still be found, as the next line drops it. An id that isn't in
    // the album changes nothing and still succeeds.
    for (const item of company.album) if (item.id === id) releaseFile(backend, item.url);
    company.album = company.album.filter((item) => item.id !== id);
    return ok();
  });

  // Used both for adding and for resubmitting, so the same limits hold for both.
  const readSenior = (c: Context, input: Input<Sent<"/company/boss">>) => ({
    avatar: fileIn(c, input, "avatar"),
    name: input.text("bossName", undefined, 30, personsName),
    introduction: input.lines("introduction", undefined, 1000),
    post: input.text("post", undefined, 50, plainLine),
  });

  api.post("/company/boss", async (c) => {
    const company = companyToChange(c);
    const senior = readSenior(c, await read(c));
    // Names are compared with those of all seniors, also waiting and refused ones.
    if (company.seniors.some(({ name }) => name === senior.name)) refuse("该高管已存在");
    // The fiftieth can still be added; the next is refused.
    if (company.seniors.length >= MOST_SENIORS) refuse(`最多添加${MOST_SENIORS}位高管`);
    const createBy = caller(backend, c).account.nickName ?? "";
    const added = {
      id: backend.nextId(),
      ...senior,
      status: ReviewStatus.waits,
      reason: null,
      at: market.now,
      createBy,
    } as const;
    company.seniors = [...company.seniors, added];
    return ok();
  });

  api.post("/company/boss/resubmit", async (c) => {
    const company = companyToChange(c);
    const input = await read(c);
    const bossId = input.int("bossId");
    const known = company.seniors.find(({ id }) => id === bossId) ?? refuse("该高管不存在");
    // The stored field is `name` but the request calls it `bossName`, so the present name is
    // handed over under that key for `readSenior` to find.
    const senior = readSenior(c, input.changing({ ...known, bossName: known.name }));
    // What the desk has yet to decide on can't be rewritten; only a passed or refused introduction
    // can be submitted again.
    if (known.status === ReviewStatus.waits) refuse("高管介绍正在审核中，请等待审核后再修改");
    // Copied out first, since `Object.assign` overwrites these fields on the same object.
    const { name, avatar, introduction, post, status } = known;
    for (const one of [avatar, known.passed?.avatar]) releaseFile(backend, one);
    // Keeps the version that others read while the new one waits. If A passed and B was refused,
    // submitting C leaves A here, because B's status isn't passed.
    if (status === ReviewStatus.passed) known.passed = { name, avatar, introduction, post };
    Object.assign(known, senior, { status: ReviewStatus.waits, reason: null, at: market.now });
    return ok();
  });

  api.get("/company/boss/list", (c) => {
    const company = ownCompany(c);
    // `passed` is taken out, so the list holds just the newest version of each senior with its
    // status.
    return ok(
      company.seniors.map(({ id, name, at, passed: _, ...senior }) => ({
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
    const company = companyToChange(c);
    // The id from the path is text, so both are compared as text, and anything that isn't a known
    // id is refused.
    const senior = company.seniors.find(({ id }) => String(id) === c.req.param("id")) ?? refuse("该高管不存在");
    for (const { avatar } of [senior, senior.passed ?? senior]) releaseFile(backend, avatar);
    company.seniors = company.seniors.filter((one) => one !== senior);
    return ok();
  });

  return api;
}
