import type { Backend } from "../kit.ts";
import { keyIn } from "./addresses.ts";
import { stillOf } from "./videos.ts";

/*
 * Which uploaded files are still referenced, by their addresses: no others are kept (garbage collection). A new record that names a
 * file has to be added here. Only a chat's pictures and recordings aren't: they are deleted with the chat.
 */

export const filesOfCompanies = (backend: Backend): ReadonlySet<string> => collect(ofCompanies(backend));

/** Also what others have received from them. */
export const filesOfPerson = (backend: Backend, userId: number): ReadonlySet<string> =>
  collect(ofPerson(backend, userId));

function collect(addresses: Iterable<unknown>): Set<string> {
  const shown = new Set<string>();
  for (const address of addresses) {
    if (typeof address !== "string") continue;
    const whole = address.startsWith("/") ? address : `/storage/${keyIn(address)}`;
    shown.add(whole).add(stillOf(whole));
  }
  return shown;
}

function* ofCompanies({ world }: Backend) {
  for (const { logo, album, seniors, pending, replaced } of world.market.companies.look()) {
    yield logo;
    for (const { url } of album) yield url;
    for (const { avatar, passed } of seniors) yield* [avatar, passed?.avatar];
    for (const { value, annex } of Object.values(pending)) yield* [value, annex];
    yield replaced?.logo?.value;
  }
}

function* ofPerson({ world }: Backend, id: number) {
  const { account, chat, support } = world;
  const { jobSeeker, recruiter } = account.accounts.peek(id) ?? {};
  yield* [jobSeeker?.avatar, recruiter?.avatar, recruiter?.company.businessLicense];
  for (const { url } of chat.resumeFiles.peek(id) ?? []) yield url;
  // Whoever has received a resume keeps it, and whoever may still take it finds it.
  for (const { resumes, waiting } of chat.chats.peekWhere("jobSeekerId", id)) {
    yield* resumes;
    for (const { id, event } of waiting)
      if (event === "send_resume_initiator") yield fileIn(chat.messages.peek(id)?.body.customExts);
  }
  for (const { files } of support.complaints.peekWhere("userId", id)) yield* files;
  for (const { pictureUrl } of support.opinions.peekWhere("userId", id)) yield* pictureUrl?.split(",") ?? [];
}

const fileIn = (told: unknown) => Object(told).resumeFileUrl as unknown;
