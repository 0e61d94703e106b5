import type { Store } from "../store/store.ts";

/** Somebody is asked to show that a face and an identity card belong together. */
export interface FaceCase {
  accountId: number;
  name: string;
  cardId: string;
  since: number;
}

export const onboardingTables = (store: Store) => ({
  cases: store.table<FaceCase>("faceCases", ["accountId", "since"]),
});
