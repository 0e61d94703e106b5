import { type Context, Hono } from "hono";
import { bodyLimit } from "hono/body-limit";
import { type Backend, caller, fresh, ok, own, reply } from "../kit.ts";
import { secret } from "../secret.ts";
import { keyIn } from "./addresses.ts";
import { operatorPicture, VIDEO_POSTER } from "./pictures.ts";

export interface StorageSlice {
  /** Who uploaded what, by key. */
  objects: Record<string, { owner: number }>;
  /** By security token. */
  credentials: Record<string, { accountId: number; since: number }>;
}

export const seedStorage = (): StorageSlice => ({ objects: {}, credentials: {} });

/** Where the bytes of uploads lie. */
export interface FileStore {
  read(key: string): Promise<Uint8Array<ArrayBuffer> | null>;
  write(key: string, bytes: Uint8Array<ArrayBuffer>): Promise<void>;
  remove(key: string): Promise<void>;
}

export function memoryFiles(): FileStore {
  const files = new Map<string, Uint8Array<ArrayBuffer>>();
  return {
    read: async (key) => files.get(key) ?? null,
    write: async (key, bytes) => void files.set(key, bytes),
    remove: async (key) => void files.delete(key),
  };
}

const HOUR = 3_600_000;
const MEGABYTE = 1024 * 1024;
const LARGEST = 50 * MEGABYTE;

/** Who is sent a resume opens it on the way: it is a document, and a small one. */
const LARGEST_RESUME = 20 * MEGABYTE;
const isResume = (key: string) => key.startsWith("resume/");

/** What may be stored, by extension: nothing that a browser would run. */
const TYPES: Record<string, string> = {
  jpg: "image/jpeg",
  jpeg: "image/jpeg",
  png: "image/png",
  gif: "image/gif",
  webp: "image/webp",
  heic: "image/heic",
  bmp: "image/bmp",
  mp4: "video/mp4",
  mov: "video/quicktime",
  webm: "video/webm",
  mp3: "audio/mpeg",
  m4a: "audio/mp4",
  aac: "audio/aac",
  amr: "audio/amr",
  wav: "audio/wav",
  ogg: "audio/ogg",
  pdf: "application/pdf",
  doc: "application/msword",
  docx: "application/vnd.openxmlformats-officedocument.wordprocessingml.document",
};

const typeOf = (key: string) => own(TYPES, key.slice(key.lastIndexOf(".") + 1).toLowerCase());

/** Folders that name a user; the others name a company or a chat, or nothing yet. */
const FOLDER = /^(?:(head|resume)\/(\d+)|(?:im|template|logo|album|boss|license)\/[\w-]*)\/(?:[\w-]+\/)*[\w-]+\.\w+$/;

/** Whether a file goes with the person who uploaded it; a company's pictures and papers stay with the company. */
const isPersonal = (key: string, userId: number) =>
  /^(head|resume|im)\//.test(key) || key.startsWith(`license/${userId}/`);

export function credentialRoutes(backend: Backend): Hono {
  const { world, clock, files } = backend;
  backend.farewells.push(({ id }) => {
    const { objects, credentials } = world.storage;
    for (const [token, { accountId }] of Object.entries(credentials)) if (accountId === id) delete credentials[token];
    for (const [key, { owner }] of Object.entries(objects)) {
      if (owner !== id || !isPersonal(key, id)) continue;
      delete objects[key];
      void files.remove(key);
    }
  });
  const api = new Hono();
  api.get("/aliyun/upload/credential", (c) => {
    const { account } = caller(backend, c);
    const securityToken = secret();
    world.storage.credentials[securityToken] = { accountId: account.id, since: clock.now() };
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
  "X-Content-Type-Options": "nosniff",
  "Content-Security-Policy": "default-src 'none'; style-src 'unsafe-inline'; sandbox",
};

const drawing = (svg: string) => new Response(svg, { headers: { ...HEADERS, "Content-Type": "image/svg+xml" } });

const keyOf = (c: Context) => keyIn(c.req.url);

/** Players ask for a video or sound piece by piece. */
function answerRange(bytes: Uint8Array<ArrayBuffer>, range: string | undefined, type: string): Response {
  const headers = { ...HEADERS, "Content-Type": type, "Accept-Ranges": "bytes" };
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(range ?? "") ?? [];
  if (from === undefined) return new Response(bytes, { headers });
  const start = Number(from);
  const end = Math.min(to ? Number(to) : bytes.length - 1, bytes.length - 1);
  const size = { "Content-Range": `bytes ${start > end ? "*" : `${start}-${end}`}/${bytes.length}` };
  if (start > end) return new Response(null, { status: 416, headers: { ...headers, ...size } });
  return new Response(bytes.subarray(start, end + 1), { status: 206, headers: { ...headers, ...size } });
}

/** The object storage: PUT with the credential's security token in the header `x-oss-security-token`, GET for anyone. */
export function storageRoutes(backend: Backend): Hono {
  const storage = new Hono();
  const { files } = backend;
  const { objects, credentials } = backend.world.storage;

  storage.get("/*", async (c) => {
    const key = keyOf(c);
    const drawn = operatorPicture(key);
    if (drawn) return drawing(drawn);
    const bytes = own(objects, key) ? await files.read(key) : null;
    if (!bytes) return reply({ code: 404, msg: "文件不存在", data: null }, 404);
    // Pictures are small enough to be served whole where a smaller one is asked for.
    if (c.req.query("x-oss-process")?.startsWith("video/snapshot")) return drawing(VIDEO_POSTER);
    return answerRange(bytes, c.req.header("range"), typeOf(key) ?? "application/octet-stream");
  });

  const tooLarge = () => reply({ code: 413, msg: "文件过大", data: null }, 413);
  storage.put("/*", bodyLimit({ maxSize: LARGEST, onError: tooLarge }), async (c) => {
    const deny = (msg: string, status: number) => reply({ code: status, msg, data: null }, status);
    const token = c.req.header("x-oss-security-token") ?? "";
    const credential = own(fresh(backend, credentials, HOUR), token);
    if (!credential) return deny("上传凭证已失效，请重试", 403);
    const key = keyOf(c);
    const [named, , user] = FOLDER.exec(key) ?? [];
    if (!named || key.length > 200 || !typeOf(key)) return deny("不支持的文件", 400);
    if (isResume(key) && !/\.(pdf|docx?)$/i.test(key)) return deny("不支持的文件", 400);
    if (user !== undefined && Number(user) !== credential.accountId) return deny("无权上传到此处", 403);
    const bytes = new Uint8Array(await c.req.arrayBuffer());
    if (bytes.length === 0) return deny("文件为空", 400);
    if (isResume(key) && bytes.length > LARGEST_RESUME) return tooLarge();
    if (!own(credentials, token)) return deny("上传凭证已失效，请重试", 403); // cancelled meanwhile
    // Claimed before it is written: of two uploads at once, one has the key.
    const owner = own(objects, key)?.owner ?? credential.accountId;
    if (owner !== credential.accountId) return deny("文件已存在", 409);
    objects[key] = { owner };
    await files.write(key, bytes);
    if (!own(objects, key)) await files.remove(key);
    return ok();
  });

  return storage;
}
