import type { World } from "../world.ts";
import { areaOf, areasBelow, SERVICE_AREA } from "./areas.ts";

/** A street of the settings has the number of another one, whose posts would now stand in it. */
class MovedStreet extends Error {
  readonly code = "MOVED_STREET";
}

/** The settings number streets by their order, and addresses hold these numbers: so the data keep the names that they had. */
export function expectSameStreets({ streets, market }: Pick<World, "streets" | "market">): void {
  const town = [areaOf(SERVICE_AREA)!, ...areasBelow(SERVICE_AREA, "STREET")];
  const isUsed = (number: number) =>
    market.companies.look().some(({ addresses }) => addresses.some(({ areaId }) => areaId === number));
  for (const [key, name] of streets.entries()) {
    const now = areaOf(Number(key))?.name;
    const isElsewhere = now !== name && town.some((area) => area.name === name); // else it has got another name
    if (isElsewhere && isUsed(Number(key))) throw new MovedStreet(`${now ?? "nothing"} has the number of ${name}`);
  }
  for (const { id, name } of town) if (streets.peek(id) !== name) streets.set(id, name);
}
