import { NoticeType } from "../../src/shared/codes.ts";
import { joined, quote, type Sentence, say } from "../../src/shared/sentence.ts";
import { needsWechat } from "../account/accounts.ts";
import type { Backend } from "../kit.ts";
import { recruits } from "../market/membership.ts";
import type { Company } from "../market/world.ts";
import { notify } from "../support/notices.ts";

/** What a job seeker and a recruiter still have before them with each other. */
export interface Plan {
  kind: "interview" | "offer" | "hired" | "result";
  words: Sentence;
  /** Its interview's address. */
  where: Sentence;
}

/** An interview ahead and an open offer end when either of the two goes; with the rest the company goes on. */
export const endsByLeaving = ({ kind }: Plan): boolean => kind === "interview" || kind === "offer";

/** One notice for everybody who had plans with somebody who leaves: which of them end, and which go on with the company. */
export class DepartureNotice {
  /** Plans that are cancelled. */
  readonly ended: Sentence[] = [];
  /** Plans that go on between the job seeker and the company. */
  readonly begun: Plan[] = [];
  /** Yuan of red envelopes that the job seeker still gets. */
  coming = 0;

  constructor(
    private readonly leaver: { id: number; called: Sentence; name?: string },
    private readonly why: "left" | "closed" | "gone",
  ) {}

  /** Whether to refer to the company: not after a ban, nor if nobody is left there. */
  private goesOn({ world }: Backend, companyId: number): boolean {
    if (this.why === "closed" || this.begun.length === 0) return false;
    const people = world.account.accounts.peekWhere("recruiter.corporationId", String(companyId));
    return people.some((one) => one.id !== this.leaver.id && recruits(one));
  }

  /** Sends the notice; false if there is nothing to tell. `company` is null if the reader is a recruiter. */
  send(
    backend: Backend,
    reader: number,
    title: Sentence,
    company: Pick<Company, "id" | "name" | "abbreviation"> | null,
  ): boolean {
    const { ended, begun, coming } = this;
    const { id, called, name } = this.leaver;
    const plans = begun.map(({ words }) => words);
    const places = new Set(begun.map(({ where }) => where)); // the chat, where they stand too, may be gone
    const goesOn =
      company && this.goesOn(backend, company.id)
        ? say`仍由企业负责，后续事宜请直接联系${quote(company.name)}，${joined([...places], "，")}。`
        : say`不再继续。`;
    const words = joined([
      ended.length > 0 && say`${joined(ended, "、")}已取消。`,
      begun.length > 0 && say`${joined(plans, "、")}${goesOn}`,
      !!company &&
        coming > 0 &&
        say`您的${coming}元求职红包${needsWechat(backend, reader) ? say`将在绑定微信后` : say`仍会`}到账。`,
    ]);
    if (!words) return false;
    const who = joined([company && say`${quote(company.abbreviation)}的`, called]);
    const about = name ? { id, name } : undefined;
    notify(backend, reader, { type: NoticeType.system, title, content: say`${who}：${words}`, about });
    return true;
  }
}
