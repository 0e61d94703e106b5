/*
 * Shows the skills in groups and hands the confirmation to submit, which closes the page with the
 * selection. The note reads its limit from choice, so text and rule agree.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { GroupedChoicePage } from "@/widgets/groups/grouped_choice_page";
import { SkillListLogic } from "./skill_list_logic";

export const SkillListPage = observer(() => {
  const { choice, submit } = useLogic(SkillListLogic);
  return (
    <GroupedChoicePage
      choice={choice}
      title="拥有技能"
      note={`最多选择${choice.most}个，被选中的标签将突出展示给 BOSS`}
      confirmText="保存"
      onConfirm={submit}
    />
  );
});

export const SkillListBinding = binding(SkillListPage, SkillListLogic);
