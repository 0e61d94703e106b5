import type { Account } from "../account/world.ts";
import type { Backend } from "../kit.ts";
import type { Company } from "../market/world.ts";
import { secret } from "../secret.ts";
import { Members } from "./members.ts";
import type { Invitation } from "./world.ts";

/** An invitation is for a phone number, whoever's it is: there it waits, known by its code, until it is answered. */
export class Invitations {
  private readonly members: Members;
  private readonly all: Backend["world"]["team"]["invitations"];

  constructor(backend: Backend) {
    this.members = new Members(backend);
    this.all = backend.world.team.invitations;
  }

  /** Nobody hears of it before it is delivered. */
  make(company: Company, inviter: Account, phone: string, duty: number): string {
    const code = secret(16);
    this.all.set(code, { companyId: company.id, inviterId: inviter.id, phone, duty, state: "made" });
    return code;
  }

  /** A company's newest one is the one that counts. */
  deliver(code: string, invitation: Invitation): void {
    this.forget(invitation.companyId, invitation.phone, code);
    invitation.state = "pending";
  }

  forget(companyId: number, phone: string, exceptFor = ""): void {
    for (const [code, one] of this.all.entriesWhere("phone", phone))
      if (one.companyId === companyId && code !== exceptFor) this.all.delete(code);
  }

  /** The one that a recruiter has to answer next. Whom colleagues need as their administrator is asked later. */
  waitingFor(account: Account): string | null {
    const [code] = this.all.entriesWhere("phone", account.phone).findLast(([, { state }]) => state === "pending") ?? [];
    return code && !this.members.isNeeded(account) ? code : null;
  }
}
