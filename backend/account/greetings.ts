// biome-ignore-all lint/suspicious/noTemplateCurlyInString: the app fills in the placeholders
import type { Dignity } from "../../src/shared/codes.ts";
import type { Greeting, GreetingChoice } from "./world.ts";

/** Phrases that open a chat, each with its id, which is stored, and the role that it is for. */
const TEMPLATES: [id: number, Dignity, string][] = [
  [1, 1, "您好，我对贵公司的${position}岗位很感兴趣，希望能和您进一步沟通。"],
  [2, 1, "您好，我想应聘${position}岗位，方便聊聊吗？"],
  [3, 1, "您好，看到${company}正在招聘${position}，请问这个职位还在招人吗？"],
  [4, 1, "${title}您好，我想了解一下${position}岗位，可以尽快到岗，期待您的回复。"],
  [5, 2, "${geekName}您好，我是${company}的${title}，您的经历很符合${position}岗位的要求，想和您聊聊。"],
  [6, 2, "您好，我们正在招聘${position}，薪资${salary}，工作地点在${cityName}，有兴趣了解一下吗？"],
  [7, 2, "${geekName}您好，${company}诚邀您加入，岗位是${position}，方便沟通吗？"],
  [8, 2, "您好，看了您的简历，觉得和我们的${position}岗位很匹配，期待您的回复。"],
];

const SINCE = "2024-06-01 00:00:00";

export const GREETINGS: readonly Greeting[] = TEMPLATES.map(([id, userIdentity, template], index) => ({
  id,
  userIdentity,
  template,
  type: 1,
  open: 1,
  sort: index + 1,
  createTime: SINCE,
  updateTime: SINCE,
}));

const PLACEHOLDERS: Record<string, string> = {
  position: "职位",
  company: "公司",
  title: "职务",
  cityName: "城市",
  geekName: "姓名",
  salary: "薪资",
};

/** A phrase for the settings page, with its placeholders named. */
export const readable = ({ template }: Greeting) =>
  template.replace(/\$\{(\w+)\}/g, (placeholder, name) => `【${PLACEHOLDERS[name] ?? placeholder}】`);

/** The phrase that opens somebody's chats: the first of their role, until they choose another. */
export function greetingOf(dignity: Dignity, choice?: GreetingChoice): Greeting | undefined {
  const ofRole = GREETINGS.filter(({ userIdentity }) => userIdentity === dignity);
  return ofRole.find(({ id }) => id === choice?.greetingsId) ?? ofRole[0];
}
