import type { Caller } from "../kit.ts";
import { isAdministrator } from "../market/membership.ts";
import type { Owner } from "./world.ts";

/** An administrator buys for the company, everybody else for themselves. */
export const ownerFor = ({ account, dignity }: Pick<Caller, "account" | "dignity">): Owner =>
  dignity === 2 && isAdministrator(account)
    ? `company/${Number(account.recruiter!.corporationId)}`
    : `user/${account.id}`;

/** Whose cards somebody can put to use. Who has become the administrator still has what they had before, after the company's. */
export const ownersFor = (me: Caller): Owner[] => [...new Set<Owner>([ownerFor(me), `user/${me.account.id}`])];
