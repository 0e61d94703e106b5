import { vi } from "vitest";

/** Waits until the check holds, with patience for a machine that has other things to do. */
export const eventually = <T>(check: () => T | Promise<T>): Promise<T> => vi.waitFor(check, { timeout: 20_000 });
