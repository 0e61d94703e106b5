import type { World } from "./world.ts";

/** The first sample company; all others have larger numbers. */
const FIRST_SAMPLE = 1001;

/** Whether the data began with sample people. There everything is invented; elsewhere people are real, and so is what they read. */
export const isInvented = ({ market }: Pick<World, "market">): boolean => market.companies.has(FIRST_SAMPLE);
