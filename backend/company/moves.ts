import dayjs from "dayjs";
import { asSeen } from "../../src/shared/as_seen.ts";
import { Dignity, NoticeType } from "../../src/shared/codes.ts";
import { ours, quote, say } from "../../src/shared/sentence.ts";
import { Interviews } from "../interviews/interviews.ts";
import { SAME_SPOT } from "../interviews/terms.ts";
import type { Terms } from "../interviews/world.ts";
import type { Backend } from "../kit.ts";
import { siteOf } from "../market/serializers.ts";
import type { Company, Place, WorkAddress } from "../market/world.ts";
import { metresBetween } from "../reference/places.ts";
import type { DeepReadonly } from "../store/table.ts";
import { notify } from "../support/notices.ts";
import { Members } from "../team/members.ts";

/** Former addresses that are kept of a company. */
const MOST_FORMER = 20;

type Meeting = Terms["place"];

const inFull = (address: DeepReadonly<Place>) => siteOf(address) + address.details;

/** Whether an interview is to be at this address. Its recruiter may have added the room or whom to ask for, but 1 isn't 11. */
function isNamed({ name, address }: Meeting, one: DeepReadonly<Place>): boolean {
  const [said, door] = [asSeen(name + address), asSeen(inFull(one))];
  return door !== "" && said.startsWith(door) && !/\d\d/.test(said.slice(door.length - 1, door.length + 1));
}

const isNear = ({ lat, lon }: Meeting, one: DeepReadonly<Place>) =>
  metresBetween(Number(lat), Number(lon), one.lat, one.lon) < SAME_SPOT;

/** The company was there, and isn't any more; or its pin is elsewhere now, to which people are led. */
const wasAt = (meeting: Meeting, former: DeepReadonly<Place>, { addresses }: DeepReadonly<Company>): boolean =>
  isNamed(meeting, former) && !addresses.some((one) => isNamed(meeting, one) && isNear(meeting, one));

/** What has become of the company's address at which an interview is or was: nothing if it was never its own, or was refused. */
export function addressSince(company: Company, meeting: Meeting): WorkAddress | undefined {
  const former = company.formerAddresses?.findLast((one) => wasAt(meeting, one, company));
  return former && company.addresses.find((one) => one.id === former.id && inFull(one) !== "");
}

/**
 * Changes an address. If others then read another place, interviews to come stay at the old door until their recruiters move them: each
 * hears of theirs.
 */
export function move(backend: Backend, company: Company, address: WorkAddress, change: () => void): void {
  const { review: _, ...before } = address;
  change();
  const door = { name: siteOf(before), address: before.details, lat: String(before.lat), lon: String(before.lon) };
  if (!wasAt(door, before, company)) return;
  company.formerAddresses = [...(company.formerAddresses ?? []), before].slice(-MOST_FORMER);

  const isPinAlone = asSeen(inFull(before)) === asSeen(inFull(address));
  const what = isPinAlone ? say`的图钉已移动` : say`已变更`;
  const interviews = new Interviews(backend);
  for (const { id } of new Members(backend).of(company.id)) {
    const account = backend.world.account.accounts.get(id)!;
    const left = interviews
      .of({ account, dignity: Dignity.recruiter })
      .filter((one) => one.companyId === company.id && interviews.isAhead(one) && wasAt(one.place, before, company))
      .reverse();
    if (left.length === 0) continue;
    notify(backend, id, {
      type: NoticeType.system,
      title: say`请修改面试地点`,
      content: say`公司地址${quote(inFull(before))}${what}，您有${left.length}场面试仍约在原处：`,
      people: left.map(({ jobSeekerId, from }) => ({
        id: jobSeekerId,
        text: ours(dayjs(from).format("M月D日 HH:mm")),
      })),
    });
  }
}
