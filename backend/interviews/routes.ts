import { Api } from "../contract.ts";
import type { Backend } from "../kit.ts";
import { handleChatEvents } from "./chat_events.ts";
import { contactRoutes } from "./contacts.ts";
import { placeRoutes } from "./desk.ts";
import { Interviews } from "./interviews.ts";
import { listRoutes } from "./lists.ts";
import { recordRoutes } from "./records.ts";
import { playSample } from "./sample.ts";

/** Interviews from the invitation to the result, with their red envelopes, and the offers that follow. */
export function interviewRoutes(backend: Backend): Api {
  const interviews = new Interviews(backend);
  handleChatEvents(backend);
  backend.onAccountDeleted.push((account) => interviews.forget(account));
  backend.counters.push((me) => ({ waitInterviewCount: interviews.awaited(me).length }));

  if (backend.isNew) playSample(backend);

  const api = new Api();
  for (const routes of [recordRoutes, listRoutes, contactRoutes, placeRoutes]) api.route("/", routes(backend));
  return api;
}
