import { Category, PostType, WorkTimeMode } from "../../src/shared/codes.ts";
import { inOneWord } from "../../src/shared/kind_search.ts";
import type { Account } from "../account/world.ts";
import { areaAbove } from "../reference/areas.ts";
import { FRESH_GRADUATE, LOWEST_EDUCATION, nameOf } from "../reference/dictionaries.ts";
import { industryName } from "../reference/industries.ts";
import { welfaresOf } from "../reference/welfares.ts";
import { isWord } from "../search/chinese.ts";
import { hoursIn, lodgingIn } from "../search/terms.ts";
import { wordsApart } from "../search/typed.ts";
import type { DeepReadonly } from "../store/table.ts";
import { shorterNames } from "./company_names.ts";
import { plansShown, statusShown } from "./plans.ts";
import type { Company, Post, Resume, WorkAddress } from "./world.ts";

/** What recruiters write where somebody may work at home. */
const AT_HOME =
  /(?:居家|远程|线上)(?:办公|工作|上班|兼职)|在家(?:里|中|也|就|可|能|以)*(?:办公|工作|上班|兼职|完成|做|干)/;

/** When it is done: as the post says or, where that says nothing, at the hours of a part-time job or of the company. */
function hoursOf(post: DeepReadonly<Post>, company: DeepReadonly<Company>): string[] {
  const { title, tag, duty, type, workDays, workTimes, workTimeMode } = post;
  const weekend = /[067]/.test(workDays ?? "") ? ["周末"] : []; // 0 is any day
  if (workTimeMode === WorkTimeMode.anyTime) return [...weekend, "长白班", "上午班", "下午班", "晚上班"];
  const said = hoursIn(`${title}|${tag}|${duty}`);
  const times = workTimes.flatMap(({ startTime, endTime }) => [
    startTime < "12:00" && endTime <= "14:00" ? "上午班" : "",
    startTime >= "12:00" && endTime <= "19:00" ? "下午班" : "",
    startTime >= "17:00" ? "晚上班" : "",
    endTime > "20:00" || endTime < startTime ? "夜班" : "",
  ]);
  const { workStart, workEnd, breakStatus } = company;
  const isByDay =
    type === PostType.fullTime
      ? workStart < workEnd && nameOf(Category.restTime, breakStatus) !== "排班轮休"
      : workTimes.length > 0 && workTimes.every(({ startTime, endTime }) => startTime < endTime && endTime <= "20:00");
  return [...weekend, ...said, ...times, said.length === 0 && isByDay ? "长白班" : ""];
}

/** On which terms somebody works there, as people would ask for them. */
function termsOf(post: DeepReadonly<Post>, company: DeepReadonly<Company>): string[] {
  const { type, title, tag, duty, experience, background, settlementMethod } = post;
  const welfares = [
    ...welfaresOf(company.welfares).map(({ label }) => label),
    ...lodgingIn(`${title}|${tag}|${duty}`), // small employers write it there
  ];
  const isFullTime = type === PostType.fullTime;
  return [
    isFullTime ? "全职" : "兼职",
    nameOf(Category.nature, company.nature),
    nameOf(Category.scale, company.scale),
    nameOf(Category.financing, company.financeStage),
    settlementMethod ? nameOf(Category.settlementMethod, settlementMethod) : "",
    ...hoursOf(post, company),
    AT_HOME.test(`${title}|${tag}|${duty}`) ? "居家办公" : "",
    isFullTime ? nameOf(Category.restTime, company.breakStatus) : "",
    isFullTime ? nameOf(Category.overtime, company.overtime) : "",
    experience === 0 ? "经验不限" : nameOf(Category.experience, experience),
    experience <= FRESH_GRADUATE ? "应届生" : "",
    background <= LOWEST_EDUCATION ? "学历不限" : nameOf(Category.education, background),
    ...welfares,
    welfares.includes("包吃") && welfares.includes("包住") ? "包吃住" : "",
  ];
}

function placeOf({ areaId, details, mapDetails, street, community }: WorkAddress): string[] {
  const levels = ["VILLAGE", "STREET", "QUARTER", "DISTRICT", "CITY"] as const;
  const areas = levels.map((level) => areaAbove(areaId, level)?.name ?? "");
  return [...areas, street, community ?? "", mapDetails, details];
}

/** The names by which a search finds a company. */
export const namesOf = ({ name, abbreviation }: DeepReadonly<Company>): string =>
  `${inOneWord(name)} ${inOneWord(abbreviation)}`;

/** The searchable text of a post: its title, each word by the name that things have here, its keywords, and the rest, with the title as written. */
export function wordsOfPost(
  post: DeepReadonly<Post>,
  company: DeepReadonly<Company>,
  address: WorkAddress | undefined,
) {
  const { name, abbreviation, trade } = company;
  const places = address ? placeOf(address) : [];
  return {
    title: wordsApart(post.title),
    tags: inOneWord(`|${post.tag.replaceAll(",", "|")}|`),
    text: `${inOneWord([post.title, name, abbreviation, industryName(trade), ...places].join("|"))}|${termsOf(post, company).join("|").toLowerCase()}`,
  };
}

/** The searchable text of a job seeker, without the posts that they look for or have had. Two marks stand before each name. */
export function wordsOfResume(account: DeepReadonly<Account>, resume: DeepReadonly<Resume>) {
  const { personalStrength, certificate, works, educations } = resume;
  const schools = educations.map(({ schoolName }) => schoolName);
  const shorter = schools.flatMap(shorterNames).filter((name) => !isWord(name)); // 潞河中学, but not 大学
  const names = [account.nickName, ...works.map((one) => one.corporationName), ...schools, ...shorter];
  const texts = [
    personalStrength,
    certificate,
    account.startWorkDate === "" ? "应届生" : "",
    nameOf(Category.jobStatus, statusShown(account)),
    ...plansShown(account, resume).expectations.map(({ jobType }) => (jobType === 1 ? "兼职" : "全职")),
    ...works.flatMap(({ tag, postId, postName }) => [tag, postId ? "" : postName]),
    ...educations.flatMap(({ specialty, background }) => [specialty, nameOf(Category.education, background)]),
  ];
  const [called, told] = [names, texts].map((some) => [...new Set(some.join("|").split(/[,|]+/))].filter(Boolean));
  return inOneWord(`${called!.map((name) => `||${name}`).join("")}|${told!.join("|")}|`);
}
