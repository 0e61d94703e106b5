/*
 * Reads and changes what one person has set for a chat. These settings lie in chat.sides under the
 * caller's dignity, so the other person's side stays as it is. A change goes the same way each
 * time: find the chat through the caller, alter the caller's side, then push the chats to the
 * caller.
 */
import { Api } from "../contract.ts";
import { read } from "../input.ts";
import { type Backend, caller, ok, ownOnly, refuse } from "../kit.ts";
import { broughtBy } from "../props/reached.ts";
import type { Chats } from "./chats.ts";
import { setBlock } from "./contacts.ts";
import { Listing } from "./listing.ts";
import { nameOnly } from "./talking.ts";

/** What somebody does with a chat as a whole: pins it, deletes it, keeps the other side out. */
export function settingsRoutes(backend: Backend, chats: Chats): Api {
  const api = new Api();

  api.get("/message/optionStatus/:id", (c) => {
    const me = caller(backend, c);
    const chat = chats.chat(me, c.req.param("id"));
    // The caller's own settings only; whether the other side pinned or blocked the chat is not
    // told here.
    const { isPinned, isBlocking } = chat.sides[me.dignity];
    return ok({
      topStatus: isPinned ? 1 : 0,
      blockStatus: isBlocking ? 1 : 0,
      inappropriateStatus: new Listing(chats, me).isUnwanted(chat) ? 1 : 0,
      tagType: broughtBy(backend, chat, me.dignity),
    });
  });

  api.put("/message/messageChatSession/:id/:status", (c) => {
    const me = caller(backend, c);
    const status = c.req.param("status");
    // The status comes from the path as text. Anything but these two is refused before a chat is
    // touched, so a typing error cannot unpin.
    if (status !== "0" && status !== "1") refuse("操作不正确");
    chats.chat(me, c.req.param("id")).sides[me.dignity].isPinned = status === "1";
    backend.im.pushChats(me.account.hxUname);
    return ok();
  });

  // Deleted for the caller alone.
  api.delete("/message/messageChatSession/:name", async (c) => {
    const me = caller(backend, c);
    nameOnly(me, c.req.param("name"));
    const chat = chats.withNamed(me, (await read(c)).text("channel")) ?? refuse("会话不存在");
    // Nothing is removed: the caller's side notes how many messages there were and when. Deleting
    // a chat of 12 messages leaves 12 as the mark, which tells them from later ones.
    const deleted = { deleted: chat.count, deletedAt: backend.clock.now() };
    Object.assign(chat.sides[me.dignity], { ...deleted, unread: 0, isPinned: false }); // which is not to say that it was read
    backend.im.pushChats(me.account.hxUname);
    backend.im.push(me.account.hxUname, { gone: chat.id });
    return ok();
  });

  api.put("/message/messageChatBlock/:owner/:target/:status", (c) => {
    const me = caller(backend, c);
    nameOnly(me, c.req.param("owner"));
    const status = c.req.param("status");
    if (status !== "block" && status !== "unblock") refuse("操作不正确");
    const chat = chats.withNamed(me, c.req.param("target")) ?? refuse("会话不存在");
    setBlock(backend, chat, me.dignity, status === "block");
    // Cleared by blocking and by unblocking alike, so an earlier report does not outlast the
    // caller's new choice.
    chat.sides[me.dignity].isReported = undefined;
    backend.im.pushChats(me.account.hxUname);
    return ok();
  });

  api.get("/user/recruiterPersonalSettings/messageBlock/:userId", (c) => {
    const me = caller(backend, c);
    ownOnly(me, c.req.param("userId"));
    // By the chats' ids, so the list keeps its order however the blocks came about.
    const blocked = chats.blockedBy(me).sort((a, b) => a.id - b.id);
    return ok(
      blocked.map((chat) => {
        // blockId below is the id of the chat, while jobSeekerId is that of the partner's account.
        // The avatar is null for a partner who has no job seeker's side.
        const { id, nickName, jobSeeker, hxUname } = chats.partner(chat, me.dignity);
        return {
          blockId: chat.id,
          jobSeekerId: id,
          jobSeekerName: nickName,
          jobSeekerAvatar: jobSeeker?.avatar ?? null,
          hxUserId: hxUname,
        };
      }),
    );
  });

  return api;
}
