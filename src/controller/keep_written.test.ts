/*
 * Opens a small editor page again and again, with the app ended, the login expired or the user
 * changed in between, and compares its text with the stored drafts. Typing changes the observable
 * `text`, the reaction in `keepWritten` stores it, and the next `onInit` puts it back through
 * `goOn`.
 */
import { makeAutoObservable } from "mobx";
import { expect, test } from "vitest";
import { signOut } from "@/actions/sign_out";
import { StorageManager } from "@/common/storage";
import type { Layer, Logic } from "@/core/layer";
import { httpEvents } from "@/net/http_utils";
import { choose, endApp, openLogic, settled, signIn, startApp } from "@/testing/app";
import { drafts } from "./drafts";
import { keepWritten } from "./keep_written";

class EditorLogic implements Logic {
  page!: Layer;
  text = "";

  constructor() {
    makeAutoObservable(this, { page: false });
  }

  onInit() {
    const goOn = (text: string) => {
      this.text = text;
    };
    // `before` is the same at each opening, so `keepWritten` never turns the text down as written
    // over an older record.
    keepWritten(this.page, { before: null, written: () => this.text, goOn });
  }
}

async function open() {
  const logic = openLogic(EditorLogic);
  await settled();
  return logic;
}

test("what was written waits on the phone for whoever has written it: an expired login leaves it, signing out doesn't", async () => {
  const backend = startApp();
  await signIn(backend);
  const stored = () => JSON.stringify(StorageManager.getDrafts());
  (await open()).text = "踏实肯干";
  endApp();
  expect([(await open()).text, stored()]).toEqual(["踏实肯干", expect.stringContaining("踏实肯干")]);

  httpEvents.loginExpired();
  await signIn(backend);
  expect((await open()).text).toBe("踏实肯干");

  httpEvents.loginExpired();
  await signIn(backend, "13900000002");
  // `keepFor` finds a key that doesn't begin with the new user's id and clears all drafts, so even
  // the storage is empty.
  expect([(await open()).text, stored()]).toEqual(["", "{}"]);

  (await open()).text = "吃苦耐劳";
  endApp();
  await choose(signOut, true);
  expect(stored()).not.toContain("吃苦耐劳");
  // The same user as before: `keepFor` would leave their drafts alone, so an empty text shows that
  // the sign-out deleted them.
  await signIn(backend, "13900000002");
  expect((await open()).text).toBe("");
});

test("what another window has sent or left is gone here, too", async () => {
  const backend = startApp();
  await signIn(backend);
  (await open()).text = "踏实肯干";
  // This changes the storage alone, as another window would; the map inside `drafts` still holds
  // the text until `follow` replaces it.
  StorageManager.saveDrafts({});
  endApp();
  drafts.follow();
  expect((await open()).text).toBe("");
});
