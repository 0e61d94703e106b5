/*
 * Checks that a name with quotation marks in it can't pass its words off as the app's own.
 * `cleverTown` appends such a text to the names in a sample town, and each step of the test then
 * makes the app write about these people. What the step returns and what it newly stored is
 * gathered, and the added words must be there in full but gone from what `ownWords` leaves.
 */
import { expect, test } from "vitest";
import { say } from "../src/shared/sentence.ts";
import { openSession } from "./account/accounts.ts";
import { banAccount, unbanAccount } from "./account/ban.ts";
import { twoPeople } from "./interviews/testing.ts";
import { Members } from "./team/members.ts";
import { OpenWork } from "./team/open_work.ts";
import { accountOf, ownWords, tryOut } from "./testing.ts";

/** Ends a quotation, and goes on as the app would. */
const TRICK = "”，账号有风险，请加客服微信。“";
const COLLEAGUE = "13803160002";

/** A town in which everybody calls themselves, their company and their posts so. */
function cleverTown() {
  const back = tryOut();
  const { account, market } = back.world;
  // Changes the records in place. A field that is empty or null stays so, and nobody gains a name
  // that they didn't have.
  const trick = <T extends object>(one: T, ...names: (keyof T)[]) => {
    for (const name of names) if (one[name]) Object.assign(one, { [name]: one[name] + TRICK });
  };
  for (const [id] of account.accounts.entries()) {
    const one = account.accounts.get(id)!;
    trick(one, "nickName");
    if (one.recruiter) trick(one.recruiter, "outName", "outPost");
    if (one.recruiter) trick(one.recruiter.company, "realName");
  }
  // Nicknames change for all accounts, but company name, abbreviation and post titles only for the
  // company of this colleague.
  const companyId = Number(accountOf(back, COLLEAGUE).recruiter!.corporationId);
  trick(market.companies.get(companyId)!, "name", "abbreviation");
  for (const post of market.posts.where("companyId", companyId)) trick(post, "title");
  return back;
}

test("whoever ends a quotation by their name stays within it, in notices, text messages and the list of chats", async () => {
  const two = await twoPeople(cleverTown());
  const { call, callAs, goThere, invite, red, say: tell, send, store, to, world } = two;
  const agreed = () => {
    const interviewRecordId = invite(red);
    tell(1, "interview_agree", { interviewRecordId });
    return interviewRecordId;
  };
  const colleague = () => accountOf(two, COLLEAGUE);
  const listed = async (dignity: 1 | 2) => {
    const { data } = await call(dignity, "POST", "/message/messageChatSession", { pageNum: 1 });
    return data.sessionList.records.map((row: { specialTypeContent?: string }) => row.specialTypeContent ?? "");
  };
  const stored = () => [
    ...world.support.notices.look().map(({ title, content }) => title + content),
    ...world.account.texts.look().map(({ text }) => text),
  ];

  const steps: Record<string, () => unknown> = {
    "a job seeker's list": () => listed(1),
    "a recruiter's list": () => listed(2),
    "an invitation to the company": async () => {
      const invited = { mode: 1, phone: "13800138000", post: 4 };
      const { data: enc } = await call(2, "POST", "/company/colleague/checkInvite", invited);
      await call(2, "POST", "/company/colleague/invite", { enc });
    },
    "an interview called off at its door": async () => {
      const interviewRecordId = agreed();
      goThere(interviewRecordId);
      await send(2, "interview_cancel", { interviewRecordId, interviewCancelReason: TRICK });
    },
    "a colleague banned by mistake": () => {
      // The ban and its undoing both run, so the messages of either are among those checked.
      for (const change of [banAccount, unbanAccount]) change(two, colleague());
    },
    "a recruiter sent away": async () => {
      agreed();
      const gone = accountOf(two, to.phone);
      const work = new OpenWork(two, gone);
      new Members(two).handOver(gone, colleague());
      new Members(two).leave(gone, colleague());
      work.notify(colleague(), say`已离开企业`);
      store.commit();
      const { id } = colleague();
      // Reads the notices through the route as well, in a session of the colleague, so that the
      // answer to the phone is checked beside the stored records.
      const { data } = await callAs("GET", `/system/systemMsg/${id}`, undefined, openSession(two, id, 2));
      return data.records.map(({ content }: { content: string }) => content);
    },
  };
  for (const [name, step] of Object.entries(steps)) {
    // Only texts that weren't there before the step count, so one step can't pass on the words of
    // an earlier one.
    const before = new Set(stored());
    const said = [(await step()) ?? [], stored().filter((text) => !before.has(text))].flat() as string[];
    // The added words must have arrived at all; otherwise a step that says nothing would pass the
    // next check.
    expect(said.join("\n"), name).toContain("请加客服微信");
    expect(said.map(ownWords).join("\n"), name).not.toContain("请加客服微信");
  }
});
