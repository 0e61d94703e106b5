import type { Account } from "../account/world.ts";
import type { DeepReadonly } from "../store/table.ts";
import type { World } from "../world.ts";

/** Points for every part of somebody's resume that is filled in, 100 in all, and how many parts are still empty. */
export function resumeScore({ market, chat }: World, account: DeepReadonly<Account>) {
  const { id, wechat, email, startWorkDate, jobSeeker } = account;
  const resume = market.resumes.peek(id);
  const parts: [key: string, points: number, isFilled: boolean][] = [
    ["wxh", 5, Boolean(wechat)],
    ["yj", 5, Boolean(email)],
    ["grys", 15, Boolean(resume?.personalStrength)],
    ["qzzt", 5, jobSeeker !== null], // until they choose another it is 离职-随时到岗
    ["gzjl", 20, Boolean(resume?.works.length)],
    ["xmjl", 15, Boolean(resume?.projects.length)],
    ["jyjl", 20, Boolean(resume?.educations.length)],
    ["fjjl", 10, Boolean(chat.resumeFiles.peek(id)?.length)],
    ["cjgzsj", 5, startWorkDate !== null],
  ];
  const points = parts.map(([key, worth, isFilled]) => [key, isFilled ? worth : 0] as const);
  return {
    ...Object.fromEntries(points),
    score: points.reduce((sum, [, worth]) => sum + worth, 0),
    yhcount: parts.filter(([, , isFilled]) => !isFilled).length,
  };
}
