import type { Backend } from "../kit.ts";
import type { Company } from "../market/world.ts";
import { tell } from "../support/notices.ts";

/** What becomes of all that somebody has counted on when the other one goes: they read it in one notice. */
export class Parting {
  /** It ends with whoever goes. */
  readonly ended: string[] = [];
  /** It has begun, and is between the job seeker and the company. */
  readonly begun: string[] = [];
  /** Yuan that the job seeker still gets. */
  coming = 0;

  constructor(
    /** Who goes, and is still called by their name, among their company's people. */
    private readonly leaver?: { id: number; name: string },
    private readonly isClosedOut = false,
  ) {}

  /** Nobody is sent to whoever has cheated them, nor to an empty house. */
  private goesOn({ world }: Backend, companyId: number): boolean {
    const people = world.account.accounts.peekWhere("recruiter.corporationId", String(companyId));
    return !this.isClosedOut && people.some(({ id }) => id !== this.leaver?.id);
  }

  /**
   * A job seeker reads who it was, of which company, and whether they can go on with that; a recruiter who it was. False where there is
   * nothing to tell.
   */
  tell(
    backend: Backend,
    reader: number,
    title: string,
    by: Pick<Company, "id" | "name" | "abbreviation"> | string,
  ): boolean {
    const { ended, begun, coming, leaver: about } = this;
    const isPerson = typeof by === "string";
    const goesOn =
      isPerson || !this.goesOn(backend, by.id) ? "不再继续。" : `仍由企业负责，后续事宜请直接联系${by.name}。`;
    const isKnown = !!backend.world.account.accounts.peek(reader)?.unionId;
    const words = [
      ended.length > 0 ? `${ended.join("、")}已取消。` : "",
      begun.length > 0 ? begun.join("、") + goesOn : "",
      !isPerson && coming > 0 ? `您的${coming}元求职红包${isKnown ? "仍会" : "将在绑定微信后"}到账。` : "",
    ].join("");
    if (!words) return false;
    const who = isPerson ? by : about ? `${by.abbreviation}的${about.name}` : by.abbreviation;
    tell(backend, reader, { type: 2, title, content: `${who}：${words}`, about });
    return true;
  }
}
