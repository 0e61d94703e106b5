/*
 * Shows the weekly figures in the shared frame, below one box for the week and one for the post.
 * The page keeps no state: the boxes run the logic's tasks, and the frame draws what `groups`
 * holds after them.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { StatisticUtils } from "./periods";
import { RecruiterStatisticWeeklyLogic } from "./recruiter_statistic_weekly_logic";
import { FilterBox, StatisticFrame } from "./statistic_frame";

export const RecruiterStatisticWeeklyPage = observer(() => {
  const { end, post, chooseWeek, choosePost, groups } = useLogic(RecruiterStatisticWeeklyLogic);
  return (
    <StatisticFrame
      filters={
        <>
          <FilterBox text={StatisticUtils.getText("周", end)} onTap={chooseWeek.run} />
          <FilterBox text={post.postName ?? ""} onTap={choosePost.run} />
        </>
      }
      groups={groups}
    />
  );
});

export const RecruiterStatisticWeeklyBinding = binding(RecruiterStatisticWeeklyPage, RecruiterStatisticWeeklyLogic);
