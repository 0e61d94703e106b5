import { vi } from "vitest";

/** For a machine that has other things to do. */
const patience = { timeout: 50_000 };

/** Waits until the check holds. */
export const eventually = <T>(check: () => T | Promise<T>): Promise<T> => vi.waitFor(check, patience);

/** Waits until there is what is looked for, and hands it over. */
export const until = <T>(look: () => T) => vi.waitUntil(look, patience);
