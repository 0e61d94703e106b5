import { configure } from "mobx";
import { afterEach } from "vitest";
import { DictionaryController } from "@/common/dictionary_controller";
import { RoleType } from "@/common/role_type";
import { Config } from "@/config";
import { AMapService } from "@/controller/amap_service";
import { AppController } from "@/controller/app_controller";
import { CommonDataService } from "@/controller/common_data_service";
import { MessageManager } from "@/controller/message_manager";
import { ProfileController } from "@/controller/profile_controller";
import { ResumeController } from "@/controller/resume_controller";
import type { Binding, Layer, LogicClass } from "@/core/layer";
import { find, navigator, put, scripts } from "@/core/navigator";
import { binding } from "@/core/navigator_hooks";
import { taskFeedback } from "@/core/task";
import { LoginApi } from "@/net/apis/login_api";
import { imSocket } from "@/platform/im/socket_client";
import { pictures } from "@/platform/media/pictures";
import { transport } from "@/platform/network/transport";
import { preferences } from "@/platform/storage/preferences";
import { protectedStorage } from "@/platform/storage/protected_storage";
import type { Dignity } from "@/shared/codes";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { openSession } from "../../backend/account/accounts.ts";
import { newBackend, PICTURE, tryOut } from "../../backend/testing.ts";
import { eventually } from "./eventually";
import { naming } from "./unread";

configure({ enforceActions: "never" });

afterEach(() => {
  for (const layer of navigator.layers) layer.close(); // one may still be loading
});

/** The app without its views, on a phone as new, with a back end of its own in the same process. */
export function startApp(options?: Parameters<typeof newBackend>[0]) {
  const backend = newBackend(options);
  transport.fetch = naming(backend.fetch);
  transport.pauses = []; // who loses an answer has lost it
  scripts.patience = 600_000; // on a machine that has other things to do
  // Only a browser can read them.
  pictures.prepare = async ({ name, type }) => new File([PICTURE], name, { type });
  pictures.sizeOf = async () => ({ width: 300, height: 400 });
  imSocket.open = ({ opened, heard, closed }) => {
    const { receive, close } = backend.im.connect(heard, closed);
    queueMicrotask(opened);
    return { send: receive, close };
  };
  preferences.clear();
  protectedStorage.remove("tokenKey");
  protectedStorage.remove("userInfoKey");
  protectedStorage.remove("sentCodeKey");
  VelmoraToast.text = "";
  Config.connect();
  taskFeedback.busy = () => () => {}; // a page may still be loading when a test ends
  restart();
  return backend;
}

/** The phone ends the app: its pages are gone without having closed, but for the lowest ones that are `left`. */
export function endApp(left = 0) {
  navigator.layers = navigator.layers.slice(0, left);
}

/** The same phone, its app started again. */
export function restart() {
  put(new DictionaryController());
  put(new ResumeController());
  put(new ProfileController());
  put(new CommonDataService());
  put(new AppController());
  put(new AMapService());
}

export type TestBackend = ReturnType<typeof startApp>;

/** Signs a phone number in, past the pages, and hands back what the login state then holds. */
export async function signInNew(backend: TestBackend, phone = "13800138000", role = RoleType.Jobhunter) {
  const profile = find(ProfileController);
  profile.roleType = role;
  const sent = await LoginApi.phone(phone);
  const reply = await LoginApi.checkCode((sent.data as { v: string }).v, lastCode(backend, phone));
  profile.token = reply.data as string;
  await profile.getUserInfo();
  return profile;
}

/** The same for whoever has been here before: a job seeker has said who they are. */
export async function signIn(backend: TestBackend, phone?: string, role?: RoleType) {
  const profile = await signInNew(backend, phone, role);
  const { accounts, sessions } = backend.world.account;
  const { jobSeeker } = accounts.get(sessions.get(profile.token!)!.accountId)!;
  if (!jobSeeker?.step) return profile;
  jobSeeker.step = 0;
  backend.store.commit();
  await profile.getUserInfo();
  return profile;
}

/** The code in the newest text message to a phone. */
export function lastCode(backend: TestBackend, phone: string): string {
  const code = backend.world.account.texts.where("phone", phone).at(-1)?.code;
  if (!code) throw new Error(`No text message went to ${phone}`);
  return code;
}

/** From here on the signed-in user hears of messages, and of what others change. */
export async function goOnline() {
  const { hxUname, hxPass } = find(ProfileController).userInfo!;
  await MessageManager.loginHX(hxUname!, hxPass!);
}

/** Another phone, the user's own or anybody's, in the role that they have there: what is done on it has to succeed. */
export function anotherPhone(backend: TestBackend, userId: number, dignity: Dignity) {
  const token = openSession(backend, userId, dignity);
  return async (method: string, path: string, body?: unknown): Promise<void> => {
    const { code, msg } = await tryOut(backend).call(method, path, body, token);
    if (code !== 200) throw new Error(`${method} ${path}: ${msg}`);
  };
}

/** Opens a page that has only its logic. */
export function openLogic<T extends object>(type: LogicClass<T>, args?: unknown): T & { page: Layer } {
  const page: Binding = binding(() => null, type);
  void navigator.openPage(page, args);
  return navigator.top?.use(type) as T & { page: Layer };
}

/** The logic of a named page, once that has been loaded. */
export async function reach<T extends object>(type: LogicClass<T>): Promise<T> {
  await eventually(() => find(type));
  await settled();
  return find(type);
}

/** Answers the sheet, dialog or page that a tap opens. */
export async function choose(tap: () => Promise<unknown>, choice: unknown) {
  const done = tap();
  await settled();
  navigator.top?.close(choice);
  await done;
}

/** An answer in the server's place; `pass` asks the server after all. */
type Reply = (pass: () => Promise<Response>) => Response | Promise<Response>;

/** Answers the next request whose address contains this. */
export function answerOnce(part: string, reply: Reply) {
  const { fetch } = transport;
  transport.fetch = async (request) => {
    if (!request.url.includes(part)) return fetch(request);
    transport.fetch = fetch;
    return reply(() => fetch(request));
  };
}

/** The server does what it is asked next, but its answer gets lost. */
export function loseAnswer(part: string) {
  answerOnce(part, async (pass) => {
    await pass();
    throw new TypeError("offline");
  });
}

/** The same on a line that comes back at once, so that the app asks again by itself. */
export function missAnswer(part: string) {
  loseAnswer(part);
  transport.pauses = [0];
  const { fetch } = transport;
  transport.fetch = (request) => {
    if (request.url.includes(part)) transport.pauses = []; // for the next request
    return fetch(request);
  };
}

/** The next answer is on its way until it is let go; returns what does that. */
export function holdAnswer(part: string, reply: Reply = (pass) => pass()): () => void {
  let release = () => {};
  const held = new Promise<void>((resolve) => {
    release = resolve;
  });
  answerOnce(part, async (pass) => {
    const answer = await reply(pass);
    await held;
    return answer;
  });
  return release;
}

/** Lets everything run that needs no clock. */
export const settled = () => new Promise((resolve) => setTimeout(resolve, 0));
