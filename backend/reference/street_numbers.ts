import type { World } from "../world.ts";
import { areaOf, areasBelow, SERVICE_AREA, TOWN } from "./areas.ts";

/** A street of the settings has the number of another one, whose posts would now stand in it. */
class MovedStreet extends Error {
  readonly code = "MOVED_STREET";
}

/** 义堂镇 may become 义堂街道. */
const stemOf = (name: string) => name.replace(/(?:街道|[镇乡])$/, "");

/**
 * The settings number streets by their order, and addresses hold these numbers: so the data keep the names that they had. Data of an older
 * version have none yet: there most addresses must have the number of the street that they name.
 */
export function expectSameStreets({ streets, market }: Pick<World, "streets" | "market">): void {
  const town = [areaOf(SERVICE_AREA)!, ...areasBelow(SERVICE_AREA, "STREET")];
  /** A town that has named no streets is one by itself: the first that it names is another. */
  const whole = streets.has(SERVICE_AREA + 2) ? undefined : TOWN;
  const expectSame = (number: number, name: string) => {
    const now = areaOf(number)?.name ?? "nothing";
    const isElsewhere = town.some((one) => stemOf(one.name) === stemOf(name) && streets.peek(one.id) !== one.name);
    const isRenamed = stemOf(now) === stemOf(name) || !(isElsewhere || name === whole);
    if (!isRenamed) throw new MovedStreet(`${now} has the number of ${name}`);
  };
  const addresses = market.companies.look().flatMap((company) => company.addresses);
  const named = addresses.filter(({ mapDetails }) => town.some(({ name }) => name === mapDetails));
  const moved = named.filter(({ areaId, mapDetails }) => areaOf(areaId)?.name !== mapDetails);
  if (streets.entries().length === 0 && moved.length > named.length / 2)
    expectSame(moved[0]!.areaId, moved[0]!.mapDetails);
  for (const [key, name] of streets.entries())
    if (addresses.some(({ areaId }) => areaId === Number(key))) expectSame(Number(key), name);
  for (const { id, name } of town) if (streets.peek(id) !== name) streets.set(id, name);
}
