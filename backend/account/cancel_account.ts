import { say } from "../../src/shared/sentence.ts";
import { balanceOf } from "../coins/coins.ts";
import { comingBack } from "../interviews/envelopes.ts";
import { type Backend, refuse, report } from "../kit.ts";
import { keepComplaints } from "../support/past_accounts.ts";
import { Members } from "../team/members.ts";
import { OpenWork } from "../team/open_work.ts";
import { blankAccount, forgetPhone } from "./accounts.ts";
import { type Account, AccountStatus } from "./world.ts";

/** Refuses to delete an account that owes something, unless as much comes back by itself. */
export function mustBeSettled(backend: Backend, { id }: Pick<Account, "id">): void {
  const balance = balanceOf(backend, id) + comingBack(backend, id);
  if (balance < 0) refuse(`您还欠${-balance}岚豆，补足后才能注销账号`);
}

/**
 * Deletes an account. It can't be found from now on; the result resolves once all data is deleted. The row itself stays, blank, as a
 * soft delete: chats and posts still name its id.
 */
export function cancelAccount(backend: Backend, account: Account): Promise<void> {
  close(backend, account);
  return finishCancelling(backend);
}

function close(backend: Backend, account: Account): void {
  const { accounts, sessions, phoneless, webLogins, leaving } = backend.world.account;
  for (const logins of [sessions, webLogins]) logins.deleteWhere("accountId", account.id);
  const members = new Members(backend);
  const work = new OpenWork(backend, account);
  members.forget(account);
  keepComplaints(backend, account);
  for (const subject of [account.unionId, account.appleId]) if (subject) phoneless.deleteWhere("subject", subject);
  forgetPhone(backend, account.phone);
  leaving.set(account.id, account);
  const { id, hxUname, earlier } = account;
  const stays = { id, hxUname, ...(earlier && { earlier }) }; // complaints about them go back to earlier accounts
  accounts.set(id, blankAccount({ ...stays, status: AccountStatus.cancelled, phone: "", lastSeen: 0 }));
  work.notify(members.administrator(Number(account.recruiter?.corporationId)), say`已注销账号`);
}

/**
 * Runs all `onAccountDeleted` hooks. If the server stops in the middle, the next start goes on. After a restore the operator names those
 * here who had deleted their account since.
 */
export async function finishCancelling(backend: Backend): Promise<void> {
  const { world, store, onAccountDeleted } = backend;
  const { accounts, leaving } = world.account;
  await store
    .transaction(async () => {
      for (const [id] of leaving.entries()) {
        const account = accounts.get(id);
        if (account?.status === AccountStatus.active) close(backend, account);
        for (const forget of onAccountDeleted) await forget(leaving.get(id)!);
        leaving.delete(id);
      }
      store.truncateWal();
      return true;
    }, "onAccountDeleted")
    .catch((error) => report("onAccountDeleted", error));
}
