/*
 * Checks that a cancelled account leaves its owner's id and name only where that is intended. The
 * first test makes sure that the tables hold something about the person, cancels the account, and
 * then searches the serialised rows of the whole world, so a new table is covered without being
 * listed here. What may stay is declared in `STAYS`, by role. The second test covers a deletion
 * that the server picks up at its start.
 */
import { expect, test, vi } from "vitest";
import type { Dignity } from "../../src/shared/codes.ts";
import { ours, quote, say } from "../../src/shared/sentence.ts";
import { createBackend } from "../app.ts";
import { Table } from "../store/table.ts";
import { notify } from "../support/notices.ts";
import { accountOf, newBackend, tryOut } from "../testing.ts";
import type { World } from "../world.ts";
import { cancelAccount } from "./cancel_account.ts";

const NAME = "欧阳望舒";

/** Where the id of somebody who has gone stays, and why. */
const OF_ALL = {
  accounts: "others' records name it, as does the message service",
  complaints: "the desk answers them, and knows whom they are about",
  formerNumbers: "and who comes back with their number",
  kept: "nothing is counted for them any more",
  streets: "a street's number is nobody's",
};
/**
 * By role, the tables that may still hold the id. Only the keys are compared; the reasons are for
 * whoever reads them.
 */
const STAYS: Record<Dignity, Record<string, string>> = {
  1: { ...OF_ALL, visits: "others have looked at their resume" },
  2: {
    ...OF_ALL,
    posts: "they are the company's",
    log: "the company reads who has come and gone, without their names",
    days: "the company's figures go on",
    uses: "the company has paid for the cards that they had at work",
    handings: "the company has given them away",
  },
};

/** Indexes that name nobody: any other may. */
const NAMES_NOBODY = /^(id|companyId|subject|at|since|until|next|sentAt|responseTime)$/;

/**
 * An entry of the world is either a table or a group of tables; a single one is wrapped under its
 * own name, so that both give pairs of name and table.
 */
const tablesOf = (world: World) =>
  Object.entries(world).flatMap(([name, area]) =>
    Object.entries<Table<unknown>>(area instanceof Table ? { [name]: area } : area),
  );

/** All that is known, with the name of its table. */
const textsIn = (world: World) =>
  tablesOf(world).flatMap(([name, table]) =>
    table.entries().map(([key, row]) => ({ name, text: `${key} ${JSON.stringify(row)}` })),
  );

test.for([
  ["13903160001", 1],
  ["13803160001", 2],
  ["13803160002", 2],
] as const)("no table names one of the sample people who has cancelled their account: %s", async ([phone, dignity]) => {
  const back = tryOut();
  const { call } = await back.phoneOf(phone, dignity);
  // Read before the account is renamed and blanked: `nickName` stays the sample name, which rows
  // written earlier may still carry.
  const { id, hxUname, nickName } = accountOf(back, phone);
  await call("POST", "/user/userJobDetails/updateNick", { nickName: NAME });
  await call("POST", "/opinion/add", { type: 1, opinionText: `我是${NAME}` });
  await call("POST", "/activity/assistance/createAssistance");
  const news = { type: 2, title: say`您好`, content: quote(NAME), about: { id, name: NAME } } as const;
  const colleague = accountOf(back, "13803160003").id;
  for (const reader of [id, colleague]) notify(back, reader, news);
  notify(back, colleague, { ...news, content: ours(`${NAME}您好`) }); // an old one, without marks
  back.world.support.complaints.where("status", 0)[0]!.respondentId = id;
  // A field that no code knows: it disappears only because the whole row is replaced by a blank
  // one, not cleared field by field.
  Object.assign(accountOf(back, phone), { added: `一个新字段：${NAME}` });

  // Where the sample people have nothing yet, they might.
  for (const [name, table] of tablesOf(back.world)) {
    if (table.entries().length > 0) continue;
    if (table.indexes.length === 0) table.set(id, {}); // by user
    // Gives each indexed path that may name somebody a row of its own. For id 7, `about.id`
    // becomes `{ about: { id: 7 } }`; a compound index is split at the plus sign first.
    for (const path of table.indexes.flatMap((one) => one.split("+")))
      if (!NAMES_NOBODY.test(path))
        table.set(
          `${name}/${path}`,
          path.split(".").reduceRight<unknown>((inside, one) => ({ [one]: inside }), path === "phone" ? phone : id),
        );
  }

  // Matches the id only as a whole value or part of a key: 12 is found in `"userId":12,` but not
  // in `"userId":123,`.
  const holdsId = new RegExp(`(?<=^|[ "/:[])${id}(?=[ "/,}\\]])`);
  const tablesWith = (isMeant: (text: string) => boolean) =>
    new Set(textsIn(back.world).flatMap(({ name, text }) => (isMeant(text) ? name : [])));
  // The old nickname may be somebody else's too, so it counts only in a row that also holds the
  // id.
  const isNamed = (text: string) =>
    [phone, NAME, `"${hxUname}"`].some((one) => text.includes(one)) || (holdsId.test(text) && text.includes(nickName!));
  // Without this the checks below would also pass if the search found nothing at all.
  expect(tablesWith(isNamed).size).toBeGreaterThan(5);
  await cancelAccount(back, accountOf(back, phone));
  const left = [...tablesWith((text) => holdsId.test(text))].filter((name) => !(name in STAYS[dignity]));
  const remedy =
    "delete these in onAccountDeleted of their area, or say in STAYS why they stay (or in NAMES_NOBODY what their index is)";
  expect(left, remedy).toEqual([]);
  expect(JSON.stringify(back.world.account.accounts.get(id))).not.toContain(NAME);
  // The blank account row is still found because it keeps `hxUname`; the check above shows that
  // the name has gone from it.
  expect([...tablesWith(isNamed)], remedy).toEqual(["accounts", "complaints", "formerNumbers"]);
});

test("who had deleted their account goes once more at the start after a restore, if the operator names them", async () => {
  const { store, world } = newBackend();
  const account = accountOf({ world }, "13903160001");
  const { id } = account;
  expect(world.market.resumes.has(id)).toBe(true);
  // An active account listed in `leaving` is the state after a restore: it has to be closed again
  // before the hooks run.
  world.account.leaving.set(id, account);
  store.commit();
  createBackend({ store, world, standIns: true });
  // The entry is removed only after the hooks have run for it, so an empty table means that the
  // deletion is through.
  await vi.waitFor(() => expect(world.account.leaving.look()).toEqual([]), 5_000);
  expect([world.account.accounts.peek(id)!.phone, world.market.resumes.has(id)]).toEqual(["", false]);
});
