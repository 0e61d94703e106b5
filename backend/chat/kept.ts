/*
 * Serves the routes for two personal lists kept per account id: phrases, open to either role, and
 * resume files, which only a job seeker may change. Handlers await the request body first and then
 * check and change the list without another await, so two requests cannot both pass a limit check
 * before either has pushed. Changes to resume files are followed by a push to the account's
 * readers; phrases concern nobody else and push nothing.
 */
import { Dignity } from "../../src/shared/codes.ts";
import { times } from "../clock.ts";
import { Api } from "../contract.ts";
import { type Input, read } from "../input.ts";
import { type Backend, type Caller, caller, ok, ownOnly, refuse } from "../kit.ts";
import { mayKnow } from "../market/hiding.ts";
import { claimFile, releaseFile } from "../storage/addresses.ts";
import type { Table } from "../store/table.ts";
import type { Chats } from "./chats.ts";
import type { ResumeFile } from "./world.ts";

const MOST_PHRASES = 100;
const MOST_FILES = 3;
/**
 * Tests the ending only, in either case: "cv.PDF" and "cv.docx" pass, "cv.pdf.zip" does not.
 */
const RESUME = /\.(pdf|docx?)$/i;

const resumeOrRefuse = (name: string) => (RESUME.test(name) ? name : refuse("附件简历仅支持pdf、doc、docx格式"));

/** Somebody's own list, begun when it is first needed. */
const listOf = <T>(lists: Table<T[]>, userId: number): T[] => lists.get(userId) ?? lists.set(userId, []);

/** What people keep at hand for their chats: phrases, and resumes as files. */
export function keptRoutes(backend: Backend, chats: Chats): Api {
  const { clock, nextId } = backend;
  const { phrases, resumeFiles } = chats.data;
  const api = new Api();

  const phrasesOf = ({ account }: Caller) => listOf(phrases, account.id);
  const contentOf = (input: Input<"content">) => input.lines("content", undefined, 200);

  api.get("/chat/usualMsg/get", (c) => {
    const { account } = caller(backend, c);
    // Reads the table directly instead of through listOf, so that merely looking does not store an
    // empty list.
    return ok(
      (phrases.get(account.id) ?? []).map((phrase) => ({
        usualMsgId: phrase.id,
        content: phrase.content,
        ...times(phrase),
        createBy: account.id,
        updateBy: account.id,
        deleted: 0,
      })),
    );
  });

  api.post("/chat/usualMsg/add", async (c) => {
    const input = await read(c);
    const list = phrasesOf(caller(backend, c));
    const content = contentOf(input);
    // At 99 phrases one more fits; at 100 the next is refused.
    if (list.length >= MOST_PHRASES) refuse(`最多保存${MOST_PHRASES}条常用语`);
    list.push({ id: nextId(), content, createTime: clock.now(), updateTime: clock.now() });
    return ok();
  });

  api.post("/chat/usualMsg/save", async (c) => {
    const input = await read(c);
    const list = phrasesOf(caller(backend, c));
    const phrase = list.find(({ id }) => id === input.int("usualMsgId")) ?? refuse("该常用语不存在");
    Object.assign(phrase, { content: contentOf(input), updateTime: clock.now() });
    return ok();
  });

  api.post("/chat/usualMsg/remove", async (c) => {
    const me = caller(backend, c);
    const id = (await read(c)).int("usualMsgId");
    // An unknown id leaves the list as it was and still answers ok, so a repeated removal does no
    // harm.
    const left = phrasesOf(me).filter((phrase) => phrase.id !== id);
    phrases.set(me.account.id, left);
    return ok();
  });

  // The url must come after the spread of the file: otherwise the stored address would replace the
  // null that a closed file shows.
  const fileOut = (userId: number, userName: string | null, file: ResumeFile, isOpen = true) => ({
    ...file,
    ...times(file),
    url: isOpen ? file.url : null,
    userId,
    userName,
    type: 0,
    createBy: userId,
    updateBy: userId,
  });

  // Save, update and remove all reach the files through here, which is what keeps them to job
  // seekers. The list route reads the table itself and answers in any role.
  const filesOf = ({ account, dignity }: Caller) =>
    dignity === Dignity.jobSeeker ? listOf(resumeFiles, account.id) : refuse("请先切换到求职者身份");
  const find = (me: Caller, id: number) => filesOf(me).find((file) => file.id === id) ?? refuse("该附件简历不存在");

  api.get("/resume/resumeFile/list", (c) => {
    const { account } = caller(backend, c);
    return ok((resumeFiles.get(account.id) ?? []).map((file) => fileOut(account.id, account.nickName, file)));
  });

  // Recruiters may know that there are files, and open those that they were given.
  api.get("/resume/resumeFile/otherInfoList", async (c) => {
    const me = caller(backend, c);
    const userId = (await read(c)).int("userId");
    const reader = chats.market.readerOf(me);
    const account = chats.market.account(userId);
    // An unknown account, one without a resume and one hidden from this reader all get the same
    // empty list, so the answer does not tell which it was.
    if (!account || !chats.market.resume(userId) || !mayKnow(chats.market, reader, userId)) return ok([]);
    const { resumes: received = [], sides } = chats.with(me, userId) ?? {};
    const isGiven = ({ url }: ResumeFile) => received.includes(url);
    // Files already given stay listed even when side 1 blocks; the others then vanish. Without a
    // chat nothing is given and nobody blocks, so all files are listed with a null url.
    const known = (resumeFiles.get(userId) ?? []).filter((file) => isGiven(file) || !sides?.[1].isBlocking);
    return ok(known.map((file) => fileOut(userId, account.nickName, file, isGiven(file))));
  });

  const nameIn = (input: Input<"fileName">) => resumeOrRefuse(input.text("fileName", undefined, 100));

  api.post("/resume/resumeFile/save", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    if (input.has("userId")) ownOnly(me, input.text("userId"));
    const list = filesOf(me);
    // The url has to end like a resume too, not just the fileName.
    const url = resumeOrRefuse(claimFile(backend, me, input.text("url"), "application"));
    // Stands before the limit, so that repeating the save of a third file answers ok instead of
    // being refused.
    if (list.some((file) => file.url === url)) return ok(); // saved already: the answer may have got lost
    if (list.length >= MOST_FILES) refuse(`最多支持上传${MOST_FILES}个附件简历`);
    const now = clock.now();
    list.push({
      id: nextId(),
      fileName: nameIn(input),
      url,
      size: input.text("size", "0", 20),
      createTime: now,
      updateTime: now,
    });
    chats.market.pushToReaders(me.account.id);
    return ok();
  });

  api.post("/resume/resumeFile/update", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    const file = find(me, input.int("id"));
    Object.assign(file, { fileName: nameIn(input), updateTime: clock.now() });
    chats.market.pushToReaders(me.account.id);
    return ok();
  });

  api.get("/resume/resumeFile/removeById", async (c) => {
    const me = caller(backend, c);
    const id = (await read(c)).int("id");
    // Releases the file while its entry is still in the list, since the url is known only from
    // there. An id that is not among the caller's own files releases nothing.
    for (const file of filesOf(me)) if (file.id === id) releaseFile(backend, file.url);
    const left = filesOf(me).filter((file) => file.id !== id);
    resumeFiles.set(me.account.id, left);
    chats.market.pushToReaders(me.account.id);
    return ok();
  });

  return api;
}
