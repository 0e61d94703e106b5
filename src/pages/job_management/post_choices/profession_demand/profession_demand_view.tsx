/*
 * Puts the industry choice into the shared page for grouped choices; the limit in the note is read
 * from the choice, so both stay the same, and confirming closes the page through submit.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { GroupedChoicePage } from "@/widgets/groups/grouped_choice_page";
import { ProfessionDemandLogic } from "./profession_demand_logic";

export const ProfessionDemandPage = observer(() => {
  const { choice, submit } = useLogic(ProfessionDemandLogic);
  return (
    <GroupedChoicePage
      choice={choice}
      title="行业要求"
      note={`优先考虑从事过以下行业的牛人，最多${choice.most}个`}
      confirmText="保存"
      onConfirm={submit}
    />
  );
});

export const ProfessionDemandBinding = binding(ProfessionDemandPage, ProfessionDemandLogic);
