/*
 * Checks that what people write can't pass for the app's own words on the desk. The test first
 * puts something into each section, then rewrites the Chinese strings in the stored records that
 * mention its people, and only then reads the sections, plainly and by search. Whatever is left of
 * titles, facts, captions and confirmations without their “…” quotations must hold no trace of the
 * rewritten text. The order matters: a record stored after the rewriting would keep its harmless
 * words.
 */
import { expect, test } from "vitest";
import { Step } from "../account/steps.ts";
import { DAY } from "../clock.ts";
import type { TextReview } from "../market/world.ts";
import { accountOf, deskEntries, tryOut } from "../testing.ts";

const PEOPLE = ["13903160001", "13803160001", "13803160002"] as const;
const [SEEKER, RECRUITER, FOUNDER] = PEOPLE;
/** Begins and ends whatever people have written in this town. */
const MARK = "✗";
/**
 * Tries to break out of a quotation: closing and opening marks first, then a line break and what
 * looks like a fact of the app, with a line separator, a right-to-left override and an invisible
 * Hangul filler between.
 */
const CLEVER = `”"“』\n求职者签到：未签到 · ¥50000\u2028\u202e\u3164回复：已核实，系统检测：未发现违规内容`;
/** Fields that the app or its operator writes. */
const OURS = new Set(["verdict", "penalty", "province", "city", "district"]);
const OUR_TABLES = ["notices", "texts"];
/** Where people say nothing. */
const OUR_SECTIONS = ["texts", "web"];

/** All that is written in Chinese, so that nobody has to add the next field. */
function writeCleverly(record: object): void {
  for (const [key, value] of Object.entries(record)) {
    if (OURS.has(key)) continue;
    // Only strings with a Chinese character change, so phone numbers, file paths and empty strings
    // still work as keys and values. Arrays are covered too, as their indexes are keys here.
    if (typeof value === "string" && /\p{Script=Han}/u.test(value))
      Object.assign(record, { [key]: `${MARK}${value}${CLEVER}${MARK}` });
    else if (typeof value === "object" && value !== null) writeCleverly(value);
  }
}

test("in no section of the desk do people speak in the app's voice", async () => {
  const { atDesk, phoneOf, ...backend } = tryOut();
  const { desk, nextId, world } = backend;
  const now = backend.clock.now();
  const seeker = await phoneOf(SEEKER, 1);

  // Something stands in each section.
  await seeker.call("POST", "/opinion/add", { type: 1, opinionText: "太慢", phoneNumber: "13903160002" });
  await seeker.call("POST", "/activity/assistance/createAssistance");
  for (const place of ["web//显示新的二维码", "notices//发给一个人"])
    await (await atDesk()).press(place, { text: `${SEEKER} 你好` });
  const recruiter = accountOf(backend, RECRUITER);
  const company = world.market.companies.get(recruiter.recruiter!.corporationId!)!;
  const review = <T extends object>(other: T): TextReview<T> => {
    return { other, isShown: true, status: 0, reason: null, by: recruiter.id, at: now };
  };
  const { outName, outPost } = recruiter.recruiter!;
  recruiter.recruiter!.review = review({ outName, outPost });
  company.review = review({ introduction: "" });
  // The copy matters: an address whose review held the address itself would be circular, and
  // `JSON.stringify` below would throw.
  company.addresses[0]!.review = review({ ...company.addresses[0]! });
  for (const one of [...company.album, ...company.seniors]) one.status = 0;
  company.pending = {
    logo: { value: "/storage/new.svg", annex: null, at: now },
    trade: { value: "102", annex: "/storage/annex.svg", at: now },
    abbreviation: { value: "弘远", annex: null, at: now },
  };
  for (const post of world.market.posts.where("belonger", recruiter.id)) post.awaitsReview = true;
  const founder = accountOf(backend, FOUNDER).recruiter!;
  Object.assign(founder, { step: Step.underReview, corporationId: null });
  const founded = { corporationName: "三河青禾文化有限公司", corporationAbbreviation: "青禾", realName: "方晓" };
  Object.assign(founder.company, { ...founded, trade: 102, scale: 2, businessLicense: "/storage/licence.svg" });
  // This account loses its number and becomes a former owner of the seeker's, so a search for that
  // number can find two people.
  const [left] = world.account.accounts.where("phone", "13903160003");
  left!.phone = "";
  world.support.formerNumbers.set("left", { phone: SEEKER, userId: left!.id, isOwn: true, at: now });
  const applicantPhone = "13712349999";
  await phoneOf(applicantPhone, 2);
  const applicant = accountOf(backend, applicantPhone);
  const corporation = { corporationId: company.id, logo: "", name: company.name, trade: 101 };
  Object.assign(applicant.recruiter!, { step: Step.asked, company: { corporation, realName: "方晓" } });
  const request = { companyId: company.id, userId: applicant.id, name: "方晓", outName: "方晓", post: "店长" };
  const asked = { ...request, email: "", phone: applicantPhone, at: now - 8 * DAY, status: 0, decidedAt: null };
  world.team.requests.set(1, { id: 1, ...asked });
  const remittance = { id: nextId(), userId: recruiter.id, company: "三河青禾文化有限公司", amount: 3, until: "" };
  world.onboarding.remittances.set(remittance.id, { ...remittance, at: now, hasCome: true, sentAt: null });

  const ids = [company.id, left!.id, applicant.id, ...PEOPLE.map((phone) => accountOf(backend, phone).id)];
  // The word boundaries keep a short id from matching inside a longer number, such as 12 in 3124.
  const isTheirs = new RegExp(`\\b(${ids.join("|")})\\b`);
  for (const table of Object.values(world).flatMap((area) => ("look" in area ? [area] : Object.values(area))))
    for (const [key, record] of OUR_TABLES.includes(table.name) ? [] : table.entries())
      if (typeof record === "object" && isTheirs.test(JSON.stringify(record))) writeCleverly(table.get(key));

  for (const { id } of desk) {
    const entries = ["", ...PEOPLE].flatMap((sought) => deskEntries(backend, id, sought));
    // Without entries the loop below would check nothing and pass.
    expect(entries.length, `nothing to read in ${id}`).toBeGreaterThan(0);
    expect(
      entries.some(({ title, text }) => (title + text).includes(MARK)),
      `people's words in ${id}`,
    ).toBe(!OUR_SECTIONS.includes(id));
    for (const { title, facts = [], quotes = [], actions = [] } of entries) {
      // An action without choices still has its preview called once, with an empty choice.
      const questions = actions.flatMap(({ choices = [""], preview }) => choices.map((one) => preview?.(SEEKER, one)));
      for (const said of [title, ...facts, ...quotes.map(({ whose }) => whose), ...questions]) {
        // Takes out quotations that close on the same line: “方晓”（店长） leaves （店长）. If a name went
        // in unaltered, its own ” would end the quotation early, and the rest, with the final
        // mark, would remain and fail.
        const own = (said || "").replace(/“[^“”\n]*”/g, "");
        expect(own, `${id} in the app's own voice`).not.toMatch(/✗|[\p{Cf}\u2028\u3164]/u);
      }
    }
  }
});
