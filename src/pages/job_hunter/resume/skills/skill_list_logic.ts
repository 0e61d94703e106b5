import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { SortModel, SortSub } from "@/model/sort_model";
import { granted } from "@/net/api_response";
import { SystemDictApi } from "@/net/apis/system_dict_api";
import { GroupedChoice } from "@/widgets/groups/grouped_choice";

/** Chooses skills that go with a post category, and closes with them. */
export class SkillListLogic implements Logic {
  page!: PageOf<"/jobhunter/skill_list">;
  readonly choice = new GroupedChoice(
    () => this.getSkillList(),
    () => ({ noun: "技能", most: 6, before: this.page.args.lastSelectSkill }),
  );

  constructor() {
    makeAutoObservable(this, { page: false, choice: false }, { autoBind: true });
  }

  /** Skills from an earlier category stand in a group of their own, so that none is lost unseen. */
  private async getSkillList(): Promise<SortModel[]> {
    const { vocation, lastSelectSkill } = this.page.args;
    const groups = (await granted(SystemDictApi.getSkill(vocation))) ?? [];
    const offered = groups.flatMap(({ subList }) => subList ?? []).flatMap(({ code, name }) => [String(code), name]);
    const others = (lastSelectSkill ?? "").split(",").filter((skill) => skill && !offered.includes(skill));
    if (others.length === 0) return groups;
    return [...groups, new SortModel({ name: "其他技能", subList: others.map((name) => new SortSub({ name })) })];
  }

  submit() {
    this.page.close(this.choice.selected);
  }
}
