import { createHash } from "node:crypto";
import { type Context, Hono } from "hono";
import { bodyLimit } from "hono/body-limit";
import { FILE_KINDS, MEGABYTE, NO_PICTURE, refusalOf, typeOf } from "../../src/shared/uploads.ts";
import { DAY, HOUR } from "../clock.ts";
import { Api } from "../contract.ts";
import { type Backend, fresh, ok, Refusal, refusal, refuse, report } from "../kit.ts";
import { countedAs } from "../rate_limits.ts";
import { secret } from "../secret.ts";
import { Turns } from "../store/fair_queue.ts";
import { newestOnly } from "../store/newest.ts";
import type { Store } from "../store/store.ts";
import { Invitations } from "../team/invitations.ts";
import { keyIn } from "./addresses.ts";
import { type PictureSize, Pictures, type Source } from "./photos.ts";
import { operatorPicture, REPLACEABLE, VIDEO_POSTER } from "./pictures.ts";
import { isPlayable, piecesOf } from "./recordings.ts";
import { isNamed } from "./references.ts";
import { withoutTraces } from "./traces.ts";
import { sampleVideos, stillOf } from "./videos.ts";

interface StoredFile {
  owner: number;
  /** In bytes. */
  size?: number;
  /** Since when no record names it: a day later it is deleted. */
  unusedSince?: number;
  /** No record has named it yet: nobody else has seen it. */
  isNew?: true;
  /** Of a picture, in pixels. Those that were kept as they came have none until somebody looks at them. */
  drawn?: PictureSize;
  /** Of any other: no video or sound tells where it was recorded. Those that were kept as they came may, until somebody asks for them. */
  isClean?: true;
}

export const storageTables = (store: Store) => ({
  objects: store.table<StoredFile>("objects", ["owner", "unusedSince"]),
  /** Disk quota: how many bytes each account uses. */
  kept: store.table<number>("kept"),
  /** Upload credentials, by security token. */
  credentials: store.table<{ accountId: number; login: string; since: number }>("credentials", ["accountId", "since"]),
});

interface ReceivedFile {
  size: number;
  source: Source;
  /** At once, as nobody else may use the database meanwhile. */
  keepAs(key: string): void;
  /** Deletes it, unless it was kept. */
  drop(): Promise<void>;
}

/** The object storage behind the uploads: a folder on disk, or memory in tests. */
export interface FileStore {
  /** Nothing when there is no such file. */
  sizeOf(key: string): Promise<number | undefined>;
  sourceOf(key: string): Source;
  /** From one byte to another, both included. */
  read(key: string, from: number, to: number): ReadableStream;
  /**
   * Streams an upload in; `keepAs` then gives it its key. Refuses a `size` for which the disk has no room: whoever has `kept` much already
   * is refused sooner.
   */
  receive(
    bytes: Uint8Array<ArrayBuffer> | ReadableStream<Uint8Array<ArrayBuffer>>,
    size?: number,
    kept?: number,
  ): Promise<ReceivedFile>;
  /** Stores a small one of the sample's before anything else happens. */
  put(key: string, bytes: Uint8Array<ArrayBuffer>): void;
  remove(key: string): Promise<void>;
}

export function memoryFiles(): FileStore {
  const files = new Map<string, Uint8Array<ArrayBuffer>>();
  return {
    sizeOf: async (key) => files.get(key)?.length,
    sourceOf: (key) => files.get(key) ?? new Uint8Array(),
    read: (key, from, to) => new Blob([files.get(key)!.subarray(from, to + 1)]).stream(),
    async receive(bytes) {
      const file = new Uint8Array(await new Response(bytes).arrayBuffer());
      return {
        size: file.length,
        source: file,
        keepAs: (key) => void files.set(key, file),
        drop: async () => {},
      };
    },
    put: (key, bytes) => void files.set(key, bytes),
    remove: async (key) => void files.delete(key),
  };
}

/** No kind of file may be larger. */
const LARGEST = FILE_KINDS.video.most * MEGABYTE;

/** The disk quota of one account: twice what ten pictures and ten voice messages a day make in ten years. */
const MOST_KEPT = 20 * 1024 * MEGABYTE;

const isResume = (key: string) => key.startsWith("resume/");

/** Where uploads may go. `head` and `resume` name the user, the others a company or a chat; the name may be missing. */
const FOLDER = /^(?:(head|resume)\/(\d*)|(?:im|template|logo|album|boss|license)\/[\w-]*)\/(?:[\w-]+\/)*[\w-]+\.\w+$/;

/** Of one account; each upload may ask for one. */
const MOST_CREDENTIALS = 100;

function keep({ objects, kept }: Backend["world"]["storage"], key: string, size: number): void {
  const file = objects.get(key)!;
  kept.set(file.owner, (kept.get(file.owner) ?? 0) + size - (file.size ?? 0));
  file.size = size;
}

export function credentialRoutes(backend: Backend): Api {
  const { world, clock, files, store } = backend;
  const { objects, credentials } = world.storage;
  const dropOld = newestOnly(credentials, "accountId", MOST_CREDENTIALS);
  const remove = (key: string) => files.remove(key).catch((error) => report("uploads", error));
  const drop = (key: string) => {
    keep(world.storage, key, 0);
    objects.delete(key);
    store.afterCommit(() => void remove(key));
  };
  /** Garbage collection: deletes what no record has named for a day. */
  const dropUnused = async () => {
    const keys = objects.expired("unusedSince", clock.now() - DAY);
    if (keys.length === 0) return;
    for (const key of keys) {
      const file = objects.get(key);
      if (file?.unusedSince === undefined) continue; // changed while the lock was yielded
      if (isNamed(backend, key)) objects.set(key, { ...file, unusedSince: undefined, isNew: undefined });
      else drop(key);
      await store.yieldLock();
    }
  };
  // What a company shows stays with the company, as does what a colleague has shown of its files.
  backend.onAccountDeleted.push(async ({ id }) => {
    const { companies } = world.market;
    credentials.deleteWhere("accountId", id);
    for await (const [key] of store.each(objects, "owner", id)) {
      const [, folder = ""] = key.split("/");
      if (isNamed(backend, key, companies.has(folder) ? undefined : companies)) continue;
      await store.yieldLock(() => remove(key)); // before its record, so that a crash leaves no file without one
      if (objects.has(key)) drop(key);
    }
  });
  const api = new Api();
  api.get("/aliyun/upload/credential", async (c) => {
    const { account, token: login } = new Invitations(backend).caller(c);
    const securityToken = secret();
    credentials.deleteExpired("since", clock.now() - HOUR);
    await dropUnused();
    credentials.set(securityToken, { accountId: account.id, login, since: clock.now() });
    dropOld(account.id);
    return ok({
      region: "local",
      bucket: "storage",
      accessKeyId: secret(8),
      accessKeySecret: secret(16),
      securityToken,
    });
  });
  return api;
}

const HEADERS = {
  "Cache-Control": "max-age=3600",
  "Content-Security-Policy": "default-src 'none'; style-src 'unsafe-inline'; sandbox",
};

const drawing = (svg: string) => new Response(svg, { headers: { ...HEADERS, "Content-Type": "image/svg+xml" } });

const keyOf = (c: Context) => keyIn(c.req.url);

async function digestOf(source: Source): Promise<string> {
  const hash = createHash("sha256");
  for await (const piece of piecesOf(source)) hash.update(piece);
  return hash.digest("hex");
}

/** Serves a file, or the byte range that a video player asks for. */
async function answerRange(
  files: Pick<FileStore, "sizeOf" | "read">,
  key: string,
  range: string | undefined,
): Promise<Response | null> {
  const size = await files.sizeOf(key);
  if (size === undefined) return null;
  const type = typeOf(key) ?? "application/octet-stream";
  const headers = { ...HEADERS, "Content-Type": type, "Accept-Ranges": "bytes" };
  const [, first, last] = /^bytes=(\d+)-(\d*)$/.exec(range ?? "") ?? [];
  const from = Number(first ?? 0);
  const to = Math.min(last ? Number(last) : size - 1, size - 1);
  if (from > to) {
    return new Response(null, { status: 416, headers: { ...headers, "Content-Range": `bytes */${size}` } });
  }
  const length = { "Content-Length": String(to - from + 1) };
  const piece = first !== undefined && { "Content-Range": `bytes ${from}-${to}/${size}` };
  return new Response(files.read(key, from, to), {
    status: piece ? 206 : 200,
    headers: { ...headers, ...length, ...piece },
  });
}

/** The object storage: PUT with the credential's security token in the header `x-oss-security-token`, GET for anyone. */
export function storageRoutes(backend: Backend): Hono {
  const storage = new Hono();
  const { clock, files, limits, store } = backend;
  const { objects, credentials, kept } = backend.world.storage;
  const { accounts, sessions } = backend.world.account;
  const pictures = new Pictures();
  const sounds = new Turns(); // no voice message waits for pictures
  const isPicture = (key: string) => typeOf(key)?.startsWith("image/");

  /** A copy that doesn't tell where it was recorded; null if the file itself doesn't. */
  const cleanCopy = (source: Source, size: number, owner: number) =>
    sounds.of(owner, async () => {
      const bytes = await withoutTraces(source, size);
      return bytes && files.receive(bytes);
    });

  /** Those that are made anew as somebody looks at them, so that others who do so meanwhile wait for that. */
  const old = new Map<string, Promise<boolean>>();
  /** What was kept as it came is made anew before anybody sees it again. False if it can't be. */
  const renewOld = async (key: string, owner: number, size: number) => {
    const source = files.sourceOf(key);
    const picture = isPicture(key) ? await pictures.anew(source, owner, "none") : undefined;
    if (picture === null) return false;
    const file = await (picture ? files.receive(picture.bytes) : cleanCopy(source, size, owner));
    await store.transaction(() => {
      const known = objects.get(key);
      if (!known || known.drawn || known.isClean) return false;
      file?.keepAs(key); // first: a crash has it made once more
      Object.assign(known, picture ? { drawn: picture.size } : { isClean: true });
      keep(backend.world.storage, key, file?.size ?? size);
      return true;
    });
    await file?.drop();
    return true;
  };
  const isShown = async (key: string) => {
    const file = objects.peek(key);
    if (!file || file.drawn || file.isClean) return true;
    const size = await files.sizeOf(key);
    if (!size) return true;
    const renewal = old.get(key) ?? renewOld(key, file.owner, size).finally(() => old.delete(key));
    old.set(key, renewal);
    return renewal;
  };

  /** A resume that is downloaded has the name that its owner gave it. */
  const downloadName = (key: string, owner: number) => {
    const theirs = isResume(key) ? backend.world.chat.resumeFiles.peek(owner) : undefined;
    return theirs?.find(({ url }) => keyIn(url) === key)?.fileName;
  };

  const missing = () => refusal(404, "文件不存在");
  storage.get("/*", async (c) => {
    const key = keyOf(c);
    const wish = c.req.query("x-oss-process");
    const isStill = wish?.startsWith("video/snapshot");
    const video = isStill ? null : await answerRange(sampleVideos, key, c.req.header("range"));
    if (video) return video;
    const own = REPLACEABLE.get(key);
    const replaced = own && (await answerRange(files, own, c.req.header("range")));
    if (replaced) return replaced;
    const drawn = operatorPicture(key);
    if (drawn) return drawing(drawn);
    const file = objects.peek(key);
    const shown = isStill ? stillOf(key) : key;
    if (!file || !(await isShown(shown))) return missing();
    const small = file.isNew ? null : await pictures.small(key, files.sourceOf(key), wish, file.owner);
    if (small) return new Response(small, { headers: { ...HEADERS, "Content-Type": "image/webp" } });
    const whole = await answerRange(files, shown, c.req.header("range"));
    const name = downloadName(key, file.owner);
    if (name)
      whole?.headers.set(
        "Content-Disposition",
        `inline; filename*=UTF-8''${encodeURIComponent(name).replaceAll("'", "%27")}`,
      );
    return whole ?? (isStill ? drawing(VIDEO_POSTER) : missing());
  });

  const reasonAgainst = (c: Context, size: number) => refusalOf(keyOf(c), size, c.req.header("content-type"));
  const tooLarge = (c: Context) => refusal(413, reasonAgainst(c, Number.POSITIVE_INFINITY)!);
  storage.put("/*", bodyLimit({ maxSize: LARGEST, onError: tooLarge }), async (c) => {
    const deny = (msg: string, status: number) => refusal(status, msg);
    const token = c.req.header("x-oss-security-token") ?? "";
    const accountId = fresh(backend, credentials, token, HOUR)?.accountId;
    /** Whoever signs out, or is signed out, sends no more. */
    const isSignedIn = () => sessions.peek(credentials.peek(token)?.login ?? "")?.accountId === accountId;
    if (accountId === undefined || !isSignedIn()) return deny("上传凭证已失效，请重试", 403);
    const key = keyOf(c);
    const [named, , user] = FOLDER.exec(key) ?? [];
    const unsupported = reasonAgainst(c, 0);
    if (unsupported) return deny(unsupported, 400);
    if (!named || key.length > 200) return deny("文件地址不正确", 400);
    if (user && Number(user) !== accountId) return deny("无权上传到此处", 403);
    const size = Number(c.req.header("content-length") ?? LARGEST);
    const theirs = kept.peek(accountId) ?? 0;
    if (theirs + size > MOST_KEPT) refuse("您保存的文件已达20GB上限，如需继续上传，请联系客服");
    const who = countedAs(accounts.peek(accountId)!);
    limits.files.take(who);
    limits.bytes.take(who, size);
    const sent = await files.receive(c.req.raw.body ?? new Uint8Array(), size, theirs).catch((error) => {
      limits.bytes.take(who, -size); // broken connections don't count
      throw error;
    });
    let file = sent;
    try {
      if (file.size === 0) return deny("文件为空", 400);
      if (reasonAgainst(c, file.size)) return tooLarge(c);
      const picture = isPicture(key) ? await pictures.anew(sent.source, accountId) : undefined;
      if (picture === null) return deny(NO_PICTURE, 400);
      const isMp4 = /\.(mp4|mov|m4a)$/i.test(key);
      const isFine = () => sounds.of(accountId, () => isPlayable(sent.source, sent.size, isMp4));
      if (!picture && !isResume(key) && !(await isFine())) return deny("无法播放该文件，请换一个", 400);
      if (picture) file = await files.receive(picture.bytes, picture.bytes.length, theirs);
      else file = (await cleanCopy(sent.source, sent.size, accountId)) ?? sent;
      // A file that a record names is immutable.
      let isFixed = false;
      await store.transaction(() => {
        const known = objects.get(key);
        if (!isSignedIn() || (known && known.owner !== accountId)) return false;
        isFixed = known !== undefined && !known.isNew;
        if (isFixed) return false;
        if (!known) objects.set(key, { owner: accountId, unusedSince: clock.now(), isNew: true });
        Object.assign(objects.get(key)!, picture ? { drawn: picture.size } : { isClean: true });
        keep(backend.world.storage, key, file.size);
        store.commit(); // a crash leaves no file without a record
        file.keepAs(key);
        return true;
      });
      if (!isSignedIn()) return deny("上传凭证已失效，请重试", 403);
      if (objects.peek(key)?.owner !== accountId) return deny("文件已存在", 409);
      // A retry sends the same file once more.
      const isSame = async () =>
        (await isShown(key)) &&
        (await files.sizeOf(key)) === file.size &&
        (await digestOf(files.sourceOf(key))) === (await digestOf(file.source));
      if (isFixed && !(await isSame())) return deny("文件已存在", 409);
      return ok();
    } finally {
      await sent.drop();
      await file.drop();
    }
  });

  storage.onError((error) => {
    if (!(error instanceof Refusal)) throw error;
    return refusal(429, error.message); // the app tries again later
  });
  return storage;
}
