import dayjs from "dayjs";
import { Dignity } from "../../src/shared/codes.ts";
import type { Caller } from "../kit.ts";
import type { DeepReadonly } from "../store/table.ts";
import type { Interviews } from "./interviews.ts";
import { phoneFor } from "./serializers.ts";
import type { Interview } from "./world.ts";

/**
 * A result or an offer can't be taken back from the wrong one: where a recruiter has met several people of one name, this tells who is meant.
 * Null for all others.
 */
export function whoOf(interviews: Interviews, me: Caller): (interview: DeepReadonly<Interview>) => string | null {
  const { market, now } = interviews;
  const met = [...new Set(interviews.of(me).map(({ jobSeekerId }) => jobSeekerId))];
  market.backend.world.account.accounts.bring(met);
  const names = met.map((id) => market.account(id)?.nickName);
  return (interview) => {
    const seeker = market.account(interview.jobSeekerId);
    if (!seeker || names.indexOf(seeker.nickName) === names.lastIndexOf(seeker.nickName)) return null;
    const phone = phoneFor(interviews, Dignity.recruiter, interview);
    return [
      seeker.birthday && `${dayjs(now).diff(seeker.birthday, "year")}岁`,
      phone && `手机尾号${phone.slice(-4)}`,
      dayjs(interview.from).format("M月D日HH:mm"),
      market.post(interview.positionId).title,
    ]
      .filter(Boolean)
      .join("，");
  };
}
