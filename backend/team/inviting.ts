/*
 * Builds the routes by which a company invites a phone number and its holder opens, views, joins
 * or refuses. A code made by checkInvite goes out as a text or within a link, and the later routes
 * look it up again in world.team.invitations, since it can be gone by then. Joining and refusing
 * both end in `answered`, which forgets the invitation and tells the inviter. The handlers count
 * on `refuse` ending the request, so the code after a check takes for granted what was checked.
 */
import type { Context } from "hono";
import { Category, Dignity, NoticeType } from "../../src/shared/codes.ts";
import { ours, quote, say } from "../../src/shared/sentence.ts";
import { addIdentity, emailOrRefuse, openSession, phoneOrRefuse } from "../account/accounts.ts";
import { personsName, provenName } from "../account/names.ts";
import { filledIn, mustSend } from "../account/sms.ts";
import { Step } from "../account/steps.ts";
import { MINUTE } from "../clock.ts";
import { Api } from "../contract.ts";
import { read } from "../input.ts";
import { type Backend, caller, ok, refuse } from "../kit.ts";
import { Market } from "../market/market.ts";
import { realNameOf } from "../market/membership.ts";
import { countedAs } from "../rate_limits.ts";
import { knows, nameOf } from "../reference/dictionaries.ts";
import { industryName } from "../reference/industries.ts";
import { replaceFile } from "../storage/addresses.ts";
import { type News, notify } from "../support/notices.ts";
import { Invitations } from "./invitations.ts";
import { Members } from "./members.ts";
import { OpenWork } from "./open_work.ts";
import type { Invitation } from "./world.ts";

const BY_QR_CODE = 2;

/**
 * Keeps the first three and the last four digits: 13903160001 becomes 139****0001.
 */
const masked = (phone: string) => `${phone.slice(0, 3)}****${phone.slice(-4)}`;

/** Opens the app with an invitation. */
const linkOf = (code: string) => `/?invite=${code}`;

/** The administrator invites somebody to be a colleague, who accepts or refuses. */
export function invitingRoutes(backend: Backend): Api {
  const { world, clock } = backend;
  const market = new Market(backend);
  const members = new Members(backend);
  const invitations = new Invitations(backend);
  backend.onAccountDeleted.push(({ id }) => invitations.forgetPerson(id));
  const api = new Api();

  api.post("/company/colleague/checkInvite", async (c) => {
    const me = caller(backend, c);
    const company = market.companyToManage(me);
    const input = await read(c);
    const phone = phoneOrRefuse(input.text("phone"));
    const duty = input.int("post");
    if (!knows(Category.duty, duty)) refuse("请选择职务");
    // Only this company's own members are turned away, so somebody who works for another company
    // can be invited.
    if (members.of(company.id).some((one) => one.phone === phone)) refuse("对方已是贵企业的成员");
    const isShown = input.int("mode") === BY_QR_CODE;
    // For a QR code nothing is sent, so an earlier refusal doesn't stop it here. The invite route
    // asks again, so such a code can't be used to send a text after all.
    if (!isShown) invitations.mustBeWelcome(company.id, phone);
    // Taken after the checks, so a request they turn down uses up nothing.
    backend.limits.records.take(`invitations ${countedAs(me.account)}`);
    const code = invitations.make(company, me.account, phone, duty);
    // A QR code holds the whole URL, for any camera.
    return ok(isShown ? `${c.req.header("Origin") ?? ""}${linkOf(code)}` : code);
  });

  api.post("/company/colleague/invite", async (c) => {
    const me = caller(backend, c);
    const company = market.companyToManage(me);
    const code = (await read(c)).text("enc");
    const invitation = world.team.invitations.get(code);
    // An unknown code gives undefined, which equals no company's id, so it gets the same refusal
    // as a code of another company.
    if (invitation?.companyId !== company.id) return refuse("邀请已失效，请重新发送");
    const { phone, duty } = invitation;
    invitations.mustBeWelcome(company.id, phone);
    const invites = say`${quote(company.name)}邀请您加入`; // other companies' messages don't count
    const values = { company: company.name, duty: nameOf(Category.duty, duty), invite: ours(code) };
    const sent = world.account.texts.where("phone", phone).findLast((one) => one.text.includes(`】${invites}`));
    // Within a minute, a repeat that would give exactly the same text counts as done, so a retried
    // request succeeds without a second text. With another duty or code the text differs, and the
    // sender has to wait.
    if (sent && clock.age(sent.at) < MINUTE)
      return sent.text === filledIn("invited", values).text ? ok() : refuse("邀请发送过于频繁，请1分钟后再试");
    const { limits } = backend;
    // Each pair is a limit and the key it is counted under: this company with this phone, this
    // phone for all companies together, and the sender's texts. The failure callback walks the
    // same list, so it gives back exactly what was taken.
    const counted = [
      [limits.invitations, `${company.id} ${phone}`],
      [limits.invitationsOfAll, phone],
      [limits.texts, countedAs(me.account)],
    ] as const;
    for (const [limit, who] of counted) limit.take(who);
    await mustSend(backend, phone, "invited", values, () => {
      for (const [limit, who] of counted) limit.giveBack(who);
      const [key] = world.account.texts.entriesWhere("phone", phone).at(-1) ?? [];
      if (key) world.account.texts.delete(key); // or it would count as sent
    });
    // Looked up again because the invitation can be answered or forgotten while the text is being
    // sent. Then there is nothing to deliver, but the text has gone out and the request still
    // succeeds.
    const still = world.team.invitations.get(code);
    if (still) invitations.deliver(code, still);
    return ok();
  });

  /** Opens an invitation by its link or QR code. It is only for the phone number that was invited, in either role. */
  api.post("/company/colleague/invite/open", async (c) => {
    const code = (await read(c)).text("inviteId");
    const invitation = world.team.invitations.get(code) ?? refuse("邀请不存在或已失效");
    const { phone, companyId } = invitation;
    if (!c.req.header("Velmora")) {
      invitations.deliver(code, invitation);
      return ok({ phone: masked(phone), token: null });
    }
    const { account, token } = invitations.caller(c);
    if (account.phone !== phone) refuse(`该邀请仅限手机号${masked(phone)}使用`);
    // The account keeps the company's id as text and the invitation as a number; without String
    // the two would never be equal.
    if (account.recruiter?.corporationId === String(companyId)) refuse("您已是该企业的成员");
    // Has to come before the state changes and the identity is added, so that a refusal leaves
    // both as they were.
    members.mustBeFree(account, market.company(companyId));
    invitations.deliver(code, invitation, "opened");
    addIdentity(account, Dignity.recruiter);
    // The client must go on with this token: its session is a recruiter's even if the caller came
    // as a job seeker, and invitationOf accepts no other role.
    return ok({ phone: masked(phone), token: openSession(backend, account.id, Dignity.recruiter, token) });
  });

  /** The answer, once, by the phone number that was invited. */
  const invitationOf = (c: Context, code: string) => {
    const me = invitations.caller(c);
    const invitation = world.team.invitations.get(code);
    // A wrong role, an unknown code and somebody else's invitation get one message, so the reply
    // doesn't tell which it was.
    if (me.dignity !== Dignity.recruiter || !invitation || !invitations.isFor(invitation, me.account))
      return refuse("邀请不存在或已失效");
    return { me, invitation, company: market.company(invitation.companyId) };
  };

  api.get("/company/colleague/invite/view/:code", (c) => {
    const { me, invitation, company } = invitationOf(c, c.req.param("code"));
    // This GET writes: once seen, the invitation stops coming up by itself for somebody who has
    // another company to work in.
    invitations.noteSeen(invitation, me.account);
    const inviter = market.account(invitation.inviterId);
    const present = me.account.recruiter?.corporationId;
    const { interviews, offers } = new OpenWork(backend, me.account).counts;
    return ok({
      trade: industryName(company.trade),
      scale: nameOf(Category.scale, company.scale),
      innerPost: nameOf(Category.duty, invitation.duty),
      cname: company.name,
      logo: company.logo,
      inviteUserName: inviter ? realNameOf(inviter) : "",
      financeStage: nameOf(Category.financing, company.financeStage),
      leaves: present ? market.company(present).name : null,
      interviews,
      offers,
    });
  });

  // After this invitationOf finds nothing under the code, so a repeated answer is refused and the
  // inviter hears of it once.
  const answered = ({ companyId, inviterId, phone }: Invitation, news: Pick<News, "title" | "content" | "about">) => {
    invitations.forget(companyId, phone);
    notify(backend, inviterId, { type: NoticeType.system, ...news });
  };

  api.put("/company/colleague/invite/join", async (c) => {
    const input = await read(c);
    const inviteId = input.text("inviteId");
    const asked = invitationOf(c, inviteId);
    asked.invitation.state = "opened"; // after a mistake in the form it can still be answered
    // Committed before the form is checked, so the state stays even if a check below ends the
    // request.
    backend.store.commit();
    const name = input.text("name", undefined, 30, personsName);
    const email = emailOrRefuse(input.text("email"));
    members.mustBeFree(asked.me.account, asked.company);
    // Settled while they still belong to their old company: a missing picture ends the request
    // before anything is given up.
    const avatar = replaceFile(backend, asked.me, input.text("avatar"), asked.me.account.recruiter?.avatar);
    // The old company and the open work are noted before parting, because joining overwrites the
    // company on the account.
    const before = asked.me.account.recruiter?.corporationId;
    const work = new OpenWork(backend, asked.me.account);
    if (before) await members.part(asked.me.account);

    // Parting is awaited, and the invitation can disappear meanwhile. Then this refuses before the
    // account joins anything.
    const { me, invitation, company } = invitationOf(c, inviteId); // anew
    const { account } = me;
    account.email = email;
    account.nickName ??= name;
    account.recruiter!.company.realName ??= name; // until the identity check
    members.join(account, company, invitation.duty, { by: market.account(invitation.inviterId) });
    work.notify(members.administrator(Number(before)), say`已离开企业`);
    invitations.forgetRefusal(company.id, account.phone);
    const recruiter = account.recruiter!;
    // With faceAuth set they go straight home under the proven name, whatever was typed; otherwise
    // the typed name stands until they prove it.
    const [step, outName] = recruiter.company.faceAuth
      ? [Step.home, provenName(account, name)]
      : [Step.proveAsInvited, name];
    const outPost = nameOf(Category.duty, invitation.duty);
    Object.assign(recruiter, { outName, outPost, review: undefined, avatar, step });
    const content = say`${quote(name)}已加入${quote(company.name)}，职务：${outPost}。`;
    answered(invitation, { title: say`邀请已接受`, content, about: { id: account.id, name } });
    return ok();
  });

  api.put("/company/colleague/invite/refuse", async (c) => {
    const { me, invitation, company } = invitationOf(c, (await read(c)).text("inviteId"));
    const { account, token } = me;
    // The refusal is kept apart from the invitation, which is forgotten next, and is what later
    // stops the company from sending another.
    invitations.noteRefusal(invitation, account);
    answered(invitation, {
      title: say`邀请被拒绝`,
      content: say`${ours(masked(account.phone))}没有接受加入${quote(company.name)}的邀请。`,
    });
    // Who was a recruiter only for the invitation goes back to being a job seeker.
    const isSeeker = account.jobSeeker !== null && !invitations.hasHome(account);
    return ok(isSeeker ? { token: openSession(backend, account.id, Dignity.jobSeeker, token) } : {});
  });

  return api;
}
