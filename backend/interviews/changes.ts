import dayjs from "dayjs";
import { asSeen } from "../../src/shared/as_seen.ts";
import { joined, ours, quote, type Sentence, say } from "../../src/shared/sentence.ts";
import type { DeepReadonly } from "../store/table.ts";
import { isSameSpot } from "./terms.ts";
import type { Terms } from "./world.ts";

type Known = DeepReadonly<Omit<Terms, "contact">>;

/** The shortest words that tell two places apart: their names, or the doors in one building. */
function placesInWords(before: Known["place"], now: Known["place"]): [string, string] {
  if (asSeen(before.name) !== asSeen(now.name)) return [before.name || before.address, now.name || now.address];
  if (before.address && now.address) return [before.address, now.address];
  return [before.name + before.address, now.name + now.address];
}

/** What has become of the terms that a job seeker knows: "时间由14:00改为15:00". */
export function changesIn(before: Known, now: Known, titleOf: (post: number) => string): Sentence {
  const isSameDay = dayjs(before.from).isSame(now.from, "day");
  const timeOf = ({ from, to }: Known) => {
    const begin = dayjs(from).format(isSameDay ? "HH:mm" : "M月D日 HH:mm");
    return ours(before.from === now.from && to ? `${begin}-${dayjs(to).format("HH:mm")}` : begin);
  };
  const [oldPlace, newPlace] = placesInWords(before.place, now.place);
  const told: [what: Sentence, from: Sentence, to: Sentence][] = [
    [say`时间`, timeOf(before), timeOf(now)],
    [say`地址`, quote(oldPlace), quote(newPlace)],
    [say`职位`, quote(titleOf(before.positionId)), quote(titleOf(now.positionId))],
    [say`签到红包`, say`${before.packet}元`, say`${now.packet}元`],
  ];
  const changed = told.filter(([, from, to]) => asSeen(from) !== asSeen(to));
  if (changed.length === 0) return isSameSpot(before.place, now.place) ? say`安排有变更` : say`地图上的位置有变更`;
  return joined(
    changed.map(([what, from, to]) => say`${what}由${from}改为${to}`),
    "，",
  );
}
