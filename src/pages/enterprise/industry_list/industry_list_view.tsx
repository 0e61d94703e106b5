/*
 * Shows the industries that the logic's choice loads, grouped and with the earlier one marked, and
 * closes the page with the industry that is tapped.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { GroupedChoicePage } from "@/widgets/groups/grouped_choice_page";
import { IndustryListLogic } from "./industry_list_logic";

export const IndustryListPage = observer(() => {
  const { choice, page } = useLogic(IndustryListLogic);
  return <GroupedChoicePage choice={choice} title="行业" onTap={(industry) => page.close(industry)} />;
});

export const IndustryListBinding = binding(IndustryListPage, IndustryListLogic);
