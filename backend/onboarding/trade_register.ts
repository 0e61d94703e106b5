import type { Registration } from "../market/world.ts";
import { Random } from "../random.ts";

const SIGNS = [..."0123456789ABCDEFGHJKLMNPQRTUWXY"];
const two = (number: number) => String(number).padStart(2, "0");

/** Asks the public register of companies. A real one goes here; until then nobody knows an entry, and the app says so. */
export const lookUp = (_name: string): Registration | undefined => undefined;

/** An entry for the sample town: the same name always gives the same one. Its codes are no town's: 100000 is the country. */
export function makeUp(name: string, legalPersonName: string): Registration {
  const random = new Random([...name].reduce((sum, sign) => (sum * 31 + sign.codePointAt(0)!) >>> 0, 7));
  return {
    legalPersonName,
    capital: random.pick([50, 100, 200, 500, 1000, 2000]),
    founded: `${random.int(2005, 2024)}-${two(random.int(1, 12))}-${two(random.int(1, 28))}`,
    creditCode: `91100000MA${Array.from({ length: 8 }, () => random.pick(SIGNS)).join("")}`,
    insured: random.int(1, 60),
    formerNames: [],
  };
}
