/*
 * Shows the company's recruiting figures under their filters: dimension, colleague, post and
 * period. Taps run the logic's tasks, which change the filters and reload the groups; the page
 * itself keeps nothing.
 */
import { ArrowLeftRight, ChevronDown } from "lucide-react";
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { PartHeading } from "@/widgets/heading";
import { CompanyRecruitStatisticLogic } from "./company_recruit_statistic_logic";
import { StatisticUtils } from "./periods";
import { FilterBox, StatisticFrame } from "./statistic_frame";

export const CompanyRecruitStatisticPage = observer(() => {
  const logic = useLogic(CompanyRecruitStatisticLogic);
  // Reading these while rendering makes the observer follow them. The period's text is worked out
  // from dimension and end together, so a change of either renames it.
  const { dimension, end, colleague, post } = logic;
  return (
    <StatisticFrame
      actions={
        <button
          type="button"
          className="flex h-44 items-center gap-4 text-12 text-white"
          onClick={() => logic.switchDimension.run()}
        >
          <ArrowLeftRight className="size-12" />
          当前维度: {dimension}
        </button>
      }
      filters={
        <>
          <FilterBox text={colleague.realName ?? "姓名"} onTap={logic.chooseColleague.run} />
          <FilterBox text={post.postName ?? ""} onTap={logic.choosePost.run} />
        </>
      }
      header={
        <>
          <PartHeading>招聘进展</PartHeading>
          <button
            type="button"
            className="flex h-44 items-center gap-4 text-13 text-ink-faint"
            onClick={() => logic.choosePeriod.run()}
          >
            {StatisticUtils.getText(dimension, end)}
            <ChevronDown className="size-14" />
          </button>
        </>
      }
      groups={logic.groups}
    />
  );
});

/**
 * Has to stand below the page, as a const cannot be read before its own line has run.
 */
export const CompanyRecruitStatisticBinding = binding(CompanyRecruitStatisticPage, CompanyRecruitStatisticLogic);
