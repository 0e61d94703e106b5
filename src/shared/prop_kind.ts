/** What recruiters have; job seekers have refreshes. */
export const cardKinds = ["EXPOSURE", "CHAT"] as const;
export type CardKind = (typeof cardKinds)[number];

/** What can be bought, as the server's requests name it. */
export type PropKind = "REFRESH" | CardKind;

/** Its number in records of what somebody owns. */
export const propTypes: Record<PropKind, number> = { REFRESH: 1, CHAT: 2, EXPOSURE: 3 };

/** Where something owned stands. */
export enum PropState {
  unused,
  inUse,
  over,
}
