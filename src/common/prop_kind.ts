/** What can be bought, as the server's requests name it. */
export type PropKind = "REFRESH" | "CHAT" | "EXPOSURE";

/** Its number in records of what somebody owns. */
export const propTypes: Record<PropKind, number> = { REFRESH: 1, CHAT: 2, EXPOSURE: 3 };
