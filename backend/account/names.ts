import { asSeen } from "../../src/shared/as_seen.ts";
import { outNames } from "../../src/shared/out_names.ts";
import { refuse } from "../kit.ts";
import type { DeepReadonly } from "../store/table.ts";
import type { Account } from "./world.ts";

/** The app's own name, and what its offices are called. Some people are called 官方. */
const APP = /[汐夕][岚嵐][职職][选選]|xilanzhixuan/;
const OFFICE = /(汐[岚嵐]|平[台臺]|官方|系[统統])(客服|[审審]核|通知|消息|小?助手|安全中心)/;
const PHONE = /\d{10}/;

const lettersIn = (text: string) => asSeen(text).replace(/[^\p{L}\p{N}]/gu, "");

/** Checks a line that stands beside the app's own, such as the title of a post. */
export function plainLine(line: string): void {
  if (APP.test(lettersIn(line))) refuse("请去掉“汐岚职选”字样");
}

/** Checks what people call themselves. */
export function personsName(name: string): void {
  plainLine(name);
  if (OFFICE.test(lettersIn(name))) refuse("请填写姓名，不能使用“平台客服”等名称");
  if (PHONE.test(lettersIn(name))) refuse("姓名中不能有电话号码");
}

/** Whoever has proved their name goes by it, or by another that the app offers for it. */
export function provenName({ sex, recruiter }: DeepReadonly<Account>, wish: string | null): string | null {
  const { realName = null } = recruiter?.company ?? {};
  return wish && outNames({ realName, sex }).includes(wish) ? wish : realName;
}
