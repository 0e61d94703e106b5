import { NoticeType } from "../../src/shared/codes.ts";
import type { Backend } from "../kit.ts";
import type { Company } from "../market/world.ts";
import { notify } from "../support/notices.ts";

/** One notice for everybody who had plans with somebody who leaves: which of them end, and which go on with the company. */
export class DepartureNotice {
  /** Plans that are cancelled. */
  readonly ended: string[] = [];
  /** Plans that go on between the job seeker and the company. */
  readonly begun: string[] = [];
  /** Yuan of red envelopes that the job seeker still gets. */
  coming = 0;

  constructor(
    private readonly leaver: { id: number; name: string },
    private readonly why: "left" | "closed" | "gone",
  ) {}

  /** Whether to refer to the company: not after a ban, nor if nobody is left there. */
  private goesOn({ world }: Backend, companyId: number): boolean {
    if (this.why === "closed" || this.begun.length === 0) return false;
    const people = world.account.accounts.peekWhere("recruiter.corporationId", String(companyId));
    return people.some(({ id }) => id !== this.leaver.id);
  }

  /** Sends the notice; false if there is nothing to tell. `company` is null if the reader is a recruiter. */
  send(
    backend: Backend,
    reader: number,
    title: string,
    company: Pick<Company, "id" | "name" | "abbreviation"> | null,
  ): boolean {
    const { ended, begun, coming, leaver, why } = this;
    const goesOn =
      company && this.goesOn(backend, company.id) ? `仍由企业负责，后续事宜请直接联系${company.name}。` : "不再继续。";
    const isKnown = !!backend.world.account.accounts.peek(reader)?.unionId;
    const words = [
      ended.length > 0 ? `${ended.join("、")}已取消。` : "",
      begun.length > 0 ? begun.join("、") + goesOn : "",
      company && coming > 0 ? `您的${coming}元求职红包${isKnown ? "仍会" : "将在绑定微信后"}到账。` : "",
    ].join("");
    if (!words) return false;
    const who = company ? `${company.abbreviation}的${leaver.name}` : leaver.name;
    const about = why === "gone" ? undefined : leaver; // a deleted account's name stays in the text
    notify(backend, reader, { type: NoticeType.system, title, content: `${who}：${words}`, about });
    return true;
  }
}
