import { places } from "../../reference/places.ts";
import type { Company } from "../world.ts";
import { sampleCompany } from "./companies.ts";
import { lines } from "./lines.ts";
import type { Sampler } from "./sampler.ts";
import { FIRM_NAMES } from "./texts.ts";

/** Every industry has so many companies at least, and they sit in as many streets. */
const ENOUGH = 3;

/** Firms for the industries in which too few others are. */
export function sampleFirms(sampler: Sampler, others: readonly Company[]): Company[] {
  const { random } = sampler;
  const names = random.sample(FIRM_NAMES, FIRM_NAMES.length);
  return lines.flatMap((line) => {
    const there = others.filter(({ trade }) => trade === line.industry);
    const taken = new Set(there.flatMap(({ addresses }) => addresses.map(({ street }) => street)));
    const sites = places.filter(({ kind, street }) => line.kinds.includes(kind) && !taken.has(street.name));
    const spread = [...new Map(random.sample(sites, sites.length).map((site) => [site.street, site])).values()];
    return spread.slice(0, Math.max(0, ENOUGH - Math.min(there.length, taken.size))).map((site, nth) => {
      const branches = [...new Set([site, random.pick(spread)])];
      return sampleCompany(sampler, names.pop()!, line, branches, random.int(2003, nth === 0 ? 2012 : 2023));
    });
  });
}
