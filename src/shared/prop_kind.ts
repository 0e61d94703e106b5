/** What can be bought, as the server's requests name it, and its number in records of what somebody owns. */
export const propTypes = { REFRESH: 1, CHAT: 2, EXPOSURE: 3 };
export type PropKind = keyof typeof propTypes;
export const propKinds = Object.keys(propTypes) as PropKind[];

/** The tag of a chat that it has brought about. */
export const propTags: Record<PropKind, string> = {
  REFRESH: "resume_refresh",
  CHAT: "chat_card",
  EXPOSURE: "exposure_card",
};

/** Where something owned stands. */
export enum PropState {
  unused,
  inUse,
  over,
}
