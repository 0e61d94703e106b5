import type { Context } from "hono";
import { phoneOrRefuse } from "../account/accounts.ts";
import { plainLine } from "../account/names.ts";
import type { Account } from "../account/world.ts";
import { times } from "../clock.ts";
import { addressOut } from "../company/shared.ts";
import { Api } from "../contract.ts";
import { type Input, read } from "../input.ts";
import { type Backend, caller, ok, refuse, reply } from "../kit.ts";
import { addressesOf, Market } from "../market/market.ts";
import { table } from "../paging.ts";
import { overAt } from "./state.ts";
import type { Contact } from "./world.ts";

const MOST_CONTACTS = 20;

/** Interviews of a recruiter whose contact may change: those ahead are the latest. */
const MOST_AHEAD = 300;

/**
 * Who gets another phone number is rung at that one, also where a colleague has named them, and for interviews to come. Who has none
 * any more isn't rung.
 */
export function moveContacts({ clock, world }: Backend, { id, phone, recruiter }: Account, next: string): void {
  const { contacts, interviews } = world.interviews;
  const colleagues = recruiter?.corporationId
    ? world.account.accounts.peekWhere("recruiter.corporationId", recruiter.corporationId)
    : [];
  for (const owner of new Set([id, ...colleagues.map((one) => one.id)])) {
    const isNamed = contacts.peek(owner)?.some((contact) => contact.phone === phone);
    if (!isNamed && owner !== id) continue;
    const list = contacts.get(owner) ?? [];
    for (const contact of list) if (contact.phone === phone) contact.phone = next;
    if (!next && isNamed)
      contacts.set(
        owner,
        list.filter((contact) => contact.phone),
      );
    for (const one of interviews.peekLatest("recruiterId", owner, "from", MOST_AHEAD))
      if (one.contact.phone === phone && overAt(one) > clock.now()) interviews.get(one.id)!.contact.phone = next;
  }
}

/** Whom and where a recruiter invites to. */
export function contactRoutes(backend: Backend): Api {
  const { contacts } = backend.world.interviews;
  const market = new Market(backend);
  const api = new Api();

  const ownContacts = (c: Context): { userId: number; list: Contact[] } => {
    const me = caller(backend, c);
    market.companyOf(me);
    const userId = me.account.id;
    return { userId, list: contacts.get(userId) ?? contacts.set(userId, []) };
  };

  const contactOut = (userId: number, { id, ...contact }: Contact, nth: number) => ({
    contactsId: id,
    userId,
    ...contact,
    defaultd: nth === 0 ? 1 : 0,
    deleted: 0,
    ...times(contact),
  });

  const readContact = (input: Input<"name" | "phone">) => ({
    name: input.text("name", undefined, 30, plainLine),
    phone: phoneOrRefuse(input.text("phone")),
    updateTime: market.now,
  });

  api.get("/user/contact/list", (c) => {
    const { userId, list } = ownContacts(c);
    return reply(table(list.map((contact, nth) => contactOut(userId, contact, nth))));
  });

  api.get("/user/contact/default", (c) => {
    const { userId, list } = ownContacts(c);
    return ok(list[0] ? contactOut(userId, list[0], 0) : null);
  });

  api.post("/user/contact", async (c) => {
    const input = await read(c);
    const { userId, list } = ownContacts(c);
    if (list.length >= MOST_CONTACTS) refuse(`最多保存${MOST_CONTACTS}个联系人`);
    const contact = { id: backend.nextId(), createTime: market.now, ...readContact(input) };
    list.push(contact);
    return ok(contactOut(userId, contact, list.length - 1));
  });

  api.put("/user/contact", async (c) => {
    const input = await read(c);
    const { userId, list } = ownContacts(c);
    const nth = list.findIndex(({ id }) => id === input.int("contactsId"));
    const contact = list[nth] ?? refuse("该联系人不存在");
    return ok(contactOut(userId, Object.assign(contact, readContact(input.changing(contact))), nth));
  });

  api.delete("/user/contact/:id", (c) => {
    const { userId, list } = ownContacts(c);
    const left = list.filter(({ id }) => id !== Number(c.req.param("id")));
    contacts.set(userId, left);
    return ok();
  });

  /** Where the work of a post is; without one the company's default address. */
  api.get("/company/address/default", async (c) => {
    const company = market.companyOf(caller(backend, c));
    const post = market.data.posts.peek((await read(c)).int("postId", 0));
    const own = company.addresses.find(({ id }) => id === post?.addressId);
    const [address] = own ? [own] : addressesOf(company);
    return ok(address ? addressOut(company, address) : null);
  });

  return api;
}
