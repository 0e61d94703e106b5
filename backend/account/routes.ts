/*
 * Assembles the account endpoints into one Api. The sign-in, profile and settings routes are all
 * mounted at the root, so their paths are complete as written there and must not clash. The
 * configuration reply joins fixed ids with a service number that is looked up anew for each
 * request.
 */
import { Api } from "../contract.ts";
import { type Backend, ok } from "../kit.ts";
import { servicePhone } from "../support/contacts.ts";
import { addAccountDesk } from "./desk.ts";
import { profileRoutes } from "./profile.ts";
import { settingsRoutes } from "./settings.ts";
import { signInRoutes } from "./sign_in.ts";

/** Ids that the app hands to the hosted services; their local stand-ins take any. */
const APP_CONFIG = {
  appId: "wx6d5f20c81b7e4a93",
  hxKey: "1100240601000001#xilan-zhixuan1",
  mapKeyAndroid: "3f0c9b1e7a5d48c2960b4e17d8a2f635",
  mapKeyIos: "b84e2d7016f94ac3853c0da97e61f52b",
  wxProtoId: "gh_2a7c91e05fd8",
};

export function accountRoutes(backend: Backend): Api {
  addAccountDesk(backend);
  const api = new Api();
  api.get("/platform/config/app/config", () => ok({ ...APP_CONFIG, servicePhone: servicePhone(backend) }));
  api.route("/", signInRoutes(backend));
  api.route("/", profileRoutes(backend));
  api.route("/", settingsRoutes(backend));
  return api;
}
