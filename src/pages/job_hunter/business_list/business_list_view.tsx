/*
 * Draws the shared grouped choice page for industries. The limit in the note is read from the
 * choice itself, so the text and the rule can't differ.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { GroupedChoicePage } from "@/widgets/groups/grouped_choice_page";
import { BusinessListLogic } from "./business_list_logic";

export const BusinessListPage = observer(() => {
  const { choice, title, submit } = useLogic(BusinessListLogic);
  return (
    <GroupedChoicePage choice={choice} title={title} note={`请选择行业，最多${choice.most}个`} onConfirm={submit} />
  );
});

export const BusinessListBinding = binding(BusinessListPage, BusinessListLogic);
