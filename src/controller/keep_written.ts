import { reaction } from "mobx";
import type { Layer } from "@/core/layer";
import { restore } from "@/platform/storage/preferences";
import { drafts } from "./drafts";

interface Writing<T> {
  /** Of the record that is changed; none for a new one. */
  id?: unknown;
  /** The record as it stands: what was written over an older one doesn't come back. */
  before: unknown;
  written: () => T;
  goOn: (written: T) => void;
}

/**
 * For a page's `onInit`: what was written there comes back after the phone has ended the app. It goes once the page closes, as the server
 * has it then, or somebody has left it on purpose; or by the function that this returns. A login that expires leaves it for their next.
 */
export function keepWritten<T>(page: Layer, { id = "new", before, written, goOn }: Writing<T>): () => void {
  const name = `${page.name} ${id}`;
  const stands = JSON.stringify(before);
  const forget = () => {
    if (drafts.get(name)) drafts.set(name, "");
  };
  restore(drafts.get(name), {
    read(kept) {
      const { before, written } = kept as { before: string; written: T };
      if (before === stands) goOn(written);
    },
  });
  page.whileOpen(
    reaction(written, (written) => drafts.set(name, JSON.stringify({ before: stands, written }))),
    forget,
  );
  return forget;
}
