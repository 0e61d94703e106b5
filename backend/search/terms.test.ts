/*
 * Checks which of 包吃 and 包住 `lodgingIn` reads from texts that offer, refuse or merely mention food
 * and beds. Texts are split at spaces, so none may contain one; an empty expectation means
 * neither.
 */
import { expect, test } from "vitest";
import { lodgingIn } from "./terms.ts";

test.for<[offered: string, texts: string]>([
  ["包吃 包住", "包吃住 管吃管住 包吃、住 供吃住 包食宿 提供免费食宿 经验不限包吃住 提供工作餐和员工宿舍"],
  ["包住", "包住 有宿舍 提供空调宿舍 可安排住宿 包住不包吃 不包吃，包住 不加班包住 没有经验也包住"],
  ["包吃", "包吃 管饭 包吃不包住 包吃，住宿自理"],
  ["", "不包住 不包吃住 不包吃不包住 不管吃管住 无宿舍 没有宿舍 没有食堂宿舍 不提供食宿 不提供免费住宿 无法安排住宿"],
  ["", "住宿自理 食宿自理 吃住自理 食宿费用自理 住宿需自行解决 住宿：自理 宿舍没有 暂无宿舍"],
  [
    "",
    "负责宿舍的出入登记 有宿舍管理经验 调解住宿人员的矛盾 安排食宿与交通 打包餐食 为客人提供住宿登记 提供住宿服务 打扫学生宿舍、教学楼",
  ],
])('"%s" is what each of these offers: %s', ([offered, texts]) => {
  for (const text of texts.split(" ")) expect(lodgingIn(text).join(" "), text).toBe(offered);
});
