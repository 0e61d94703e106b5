/*
 * Stores notices, tells phones about them, serves them to the app with their read marks, and gives
 * the operator a desk section for writing and withdrawing them. `notify` stores and sends; the
 * desk's actions go through it as well. A notice to everybody is a single record, so who has read
 * it is kept apart in `seen`, under reader and notice. What counts as read is decided in `isSeen`
 * and once more in the query of `unreadNotices`; the two have to agree, or the count won't match
 * the list.
 */
import { joined, ours, quote, type Sentence, say } from "../../src/shared/sentence.ts";
import { findAccount } from "../account/accounts.ts";
import { AccountStatus } from "../account/world.ts";
import { DAY } from "../clock.ts";
import { Api } from "../contract.ts";
import { peopleNamed, whoIs } from "../desk/named.ts";
import type { DeskAction } from "../desk/sections.ts";
import { read } from "../input.ts";
import { type Backend, caller, ok, ownOnly, refuse } from "../kit.ts";
import { GONE } from "../market/membership.ts";
import { readPage, recordsPage } from "../paging.ts";
import { type DeepReadonly, MOST_SEEN } from "../store/table.ts";
import { EVERYBODY, type Notice } from "./world.ts";

/**
 * The position is the stored `type`, so 系统通知 is 2. Reordering would relabel existing notices.
 */
const TYPE_NAMES = ["道具通知", "活动通知", "系统通知"];
/** Of the notices that were written at the desk: how many are shown, and among how many of the latest. */
const [SHOWN, LATEST] = [3, 100];
/** "title: content", but not the colon in a time. */
const WRITTEN = /^(?:(.{1,30}?)(?:(?<!\d)[：:]|[：:](?!\d)))?\s*(.+)$/s;
/** A phone number, with or without spaces. */
const PHONE = /^1\d\d([ -]?)\d{4}\1\d{4}(?!\d)[\s：:，,]*/;
/** Also a mistyped one, or one in another format. */
const beginsLikePhone = (text: string) => {
  // NFKC turns full-width digits and brackets into plain ones, so "（１３９…" is recognized too. Only
  // the leading run of digits and separators is looked at.
  const [start = ""] = /^[\d\s+()./·-]*/.exec(text.normalize("NFKC")) ?? [];
  // After an optional 00 and 86, seven digits that start like a mobile number suffice, so one with
  // a digit missing is caught. "13:30-15:30" stops at the colon with "13" and passes.
  return /^(00)?(86)?1[3-9]\d{5}/.test(start.replace(/\D/g, ""));
};

/**
 * What a caller supplies; `notify` adds id, reader and time. The `people` become further lines
 * below the content, with their names looked up whenever the list is read.
 */
export interface News extends Pick<Notice, "type" | "about" | "isWritten"> {
  title: Sentence;
  content: Sentence;
  people?: readonly { id: number; text: Sentence }[];
}

/**
 * Sends a notification to somebody. To `EVERYBODY` goes only what the operator has written: records of people who are gone have the
 * same number in place of theirs. Open apps get the event `system_notification`.
 */
export function notify(backend: Backend, userId: number, news: News): void {
  const { world, clock, nextId } = backend;
  const reader = world.account.accounts.peek(userId);
  // Returns silently, with nothing stored or sent, if the single reader is unknown or not active.
  // Whoever bans an account has to notify it first.
  if (userId === EVERYBODY ? !news.isWritten : reader?.status !== AccountStatus.active) return;
  const id = nextId();
  // Stored before phones are told: the event itself carries no text, so an app that reloads has to
  // find the record.
  world.support.notices.set(id, { id, userId, ...news, at: clock.now() });
  // Open lists reload on any event.
  const body = { customEvent: "system_notification", customExts: {} };
  const to = reader?.hxUname ?? "";
  const message = { id: `notice-${id}`, from: "system", to, time: Date.now(), type: "custom", body, ext: {} };
  const told = { about: `notice-${id}`, title: news.title, body: news.content, dignity: null, lasts: DAY };
  backend.phones.tell(reader ?? EVERYBODY, { message }, told);
}

/** Older notices count as read. */
const NEWS_LASTS = 365 * DAY;

/** Those from before somebody registered count as read, too. */
const isSeen = ({ clock, world }: Backend, userId: number, { id, at }: Notice): boolean =>
  at < clock.now() - NEWS_LASTS || id < userId || world.support.seen.has(`${userId}/${id}`);

/** Somebody's notices, the newest first. */
export const noticesOf = ({ world }: Backend, userId: number, most = MOST_SEEN): DeepReadonly<Notice>[] =>
  [EVERYBODY, userId]
    .flatMap((id) => world.support.notices.peekLatest("userId", id, "at", most))
    .sort((a, b) => b.at - a.at || b.id - a.id);

/** Counted by an index of all these fields, so that no notice is read. */
export function unreadNotices({ clock, store }: Backend, userId: number): number {
  // Mirrors `isSeen` with its conditions turned round: not too old, not numbered below the reader,
  // and without a mark. The key is put together as "reader/notice", just as the route that marks
  // notices writes it.
  const sql = `SELECT count(*) AS count FROM notices
    WHERE body ->> '$.userId' IN (${EVERYBODY}, :userId) AND body ->> '$.at' >= :over AND body ->> '$.id' >= :userId
      AND NOT EXISTS (SELECT 1 FROM seen WHERE seen.key = :reader || (notices.body ->> '$.id'))`;
  const values = { userId, over: clock.now() - NEWS_LASTS, reader: `${userId}/` };
  return store.select<{ count: number }>(sql, values)[0]!.count;
}

export function noticeRoutes(backend: Backend): Api {
  const { clock } = backend;
  const { notices, seen } = backend.world.support;
  const { accounts } = backend.world.account;
  const api = new Api();

  // Removes the person's own notices and read marks, then takes their name out of notices that
  // went to others.
  backend.onAccountDeleted.push(async ({ id }) => {
    await backend.store.clear(notices, "userId", id);
    await backend.store.clear(seen, "userId", id);
    for await (const [, notice] of backend.store.each(notices, "about.id", id)) {
      const { name } = notice.about!;
      const quoted = quote(name);
      // The name with its quotation marks is replaced where it occurs, so that the same characters
      // elsewhere in the sentence stay as they are.
      notice.content = notice.content.replaceAll(notice.content.includes(quoted) ? quoted : name, GONE); // older ones lack the marks
      // The link holds the name as well, so it goes too.
      notice.about = undefined;
    }
  });

  api.get("/system/systemMsg/:userId", async (c) => {
    const me = caller(backend, c);
    const { account } = me;
    ownOnly(me, c.req.param("userId"));
    const input = await read(c);
    // Type 0 is a real type, so a missing filter has to be null and not 0.
    const type = input.has("type") ? input.int("type") : null;
    const found = noticesOf(backend, account.id).filter((notice) => type === null || notice.type === type);
    return ok(
      recordsPage(found, readPage(input, "sizeNum"), (notice) => ({
        id: notice.id,
        type: notice.type,
        title: notice.title,
        content: [notice.content, ...(notice.people ?? []).map(lineOf)].join("\n"),
        imgUrl: null,
        createTime: clock.stamp(notice.at),
        looked: isSeen(backend, account.id, notice) ? 1 : 0,
      })),
    );
  });

  /** Marks notices as read. */
  api.put("/system/systemMsg/:userId", async (c) => {
    const me = caller(backend, c);
    const { account } = me;
    ownOnly(me, c.req.param("userId"));
    const ids = (await read(c)).texts("ids");
    // A mark is never older than its notice. Once the mark has expired, the notice is past the
    // same limit and counts as read without it.
    seen.deleteExpired("at", clock.now() - NEWS_LASTS);
    for (const id of ids) {
      const notice = notices.peek(id);
      const isTheirs = notice?.userId === account.id || notice?.userId === EVERYBODY;
      // Unknown numbers, other people's notices and those already read are passed over without an
      // error.
      if (isTheirs && !isSeen(backend, account.id, notice))
        seen.set(`${account.id}/${id}`, { userId: account.id, at: clock.now() });
    }
    backend.im.pushChats(account.hxUname);
    return ok();
  });

  const lineOf = ({ id, text }: { id: number; text: string }) => {
    // Looked up on each reading, so a changed nickname shows at once, and somebody without one
    // appears as `GONE`.
    const name = accounts.peek(id)?.nickName;
    return `${name ? quote(name) : GONE}：${text}`;
  };

  const choices = TYPE_NAMES.toReversed(); // the last one is the default
  /** `addressed` splits the typed text into a receiver and the notice. */
  const send = (
    label: string,
    hint: string,
    addressed: (text: string) => [userId: number, text: string],
  ): DeskAction => {
    // Both the preview and the sending use this, so the operator confirms what will be sent.
    // Without a title the type's name takes its place: "请提前保存" goes out under 系统通知. A colon after
    // more than 30 characters doesn't make a title.
    const noticeIn = (text: string, typeName = choices[0]!) => {
      const [userId, words] = addressed(text);
      const [, title = typeName, content = ""] = WRITTEN.exec(words) ?? refuse("请填写通知内容");
      // The number comes from `TYPE_NAMES`, not from the reversed `choices`.
      return {
        userId,
        type: TYPE_NAMES.indexOf(typeName) as Notice["type"],
        title: ours(title),
        content: ours(content),
      };
    };
    return {
      label,
      hint,
      choices,
      isWeighty: true,
      preview: (text, typeName) => {
        const { userId, title, content } = noticeIn(text, typeName);
        return joined([readerIn(userId), title, content], "\n");
      },
      run: (text, typeName) => {
        const { userId, ...news } = noticeIn(text, typeName);
        notify(backend, userId, { ...news, isWritten: true });
      },
    };
  };
  const readerIn = (userId: number) => {
    // `EVERYBODY` belongs to no account and therefore reads as 所有人.
    const reader = accounts.peek(userId);
    return reader ? whoIs(reader) : say`所有人`;
  };

  /** What the operator has written lately, to everybody or to whom they seek. */
  const written = (sought: string) => {
    // A search looks only at the people found; without one, the notices to everybody are fetched.
    const readers = sought ? peopleNamed(backend, sought).map(({ id }) => id) : [EVERYBODY];
    const found = readers.flatMap((id) => notices.peekLatest("userId", id, "at", LATEST).toReversed());
    // Without a search two lists are merged, as automatic notices could fill the latest hundred
    // and push out those to everybody. The set drops what is in both.
    return (sought ? found : [...new Set([...notices.newest(LATEST), ...found])]).filter((one) => one.isWritten);
  };

  backend.desk.push({
    id: "notices",
    title: "发通知",
    empty: "",
    seeks: "手机号或姓名",
    entries: (sought = "") =>
      written(sought)
        .slice(0, SHOWN)
        .map(({ id, userId, title, content, at }) => ({
          id: String(id),
          waits: false,
          // Withdrawing deletes the record, from which the app's list and the unread count are
          // made.
          read: () => ({
            at,
            title: say`${readerIn(userId)} · ${ours(title)}`,
            facts: [ours(content)],
            actions: [{ label: "撤回", isWeighty: true, run: () => notices.delete(id) }],
          }),
        })),
    actions: [
      send("发给一个人", "手机号 标题：内容", (text) => {
        // The match includes the separators after the number, so cutting off its length leaves
        // just the notice: "139-0316-0103 10点前请完善简历" leaves "10点前请完善简历".
        const [said] = PHONE.exec(text) ?? refuse("请以对方的11位手机号开头");
        const phone = said.replace(/\D/g, "");
        // Tells apart two reasons for finding no reader: a number that an account still holds, and
        // one that nobody has registered.
        const isClosed = accounts.peekWhere("phone", phone).length > 0;
        const reader = findAccount(backend, "phone", phone);
        return [(reader ?? refuse(isClosed ? "该账号已被封禁" : `${phone}还没有注册`)).id, text.slice(said.length)];
      }),
      send("发给所有人", "标题：内容", (text) => {
        if (beginsLikePhone(text)) refuse("以手机号开头的通知只能发给一个人");
        return [EVERYBODY, text];
      }),
    ],
  });

  return api;
}
