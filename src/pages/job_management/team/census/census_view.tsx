/*
 * Draws the two statistics pages with one shared frame, CensusPage, which lists colleagues as
 * cards. The page of new colleagues puts a line with the count and a month button above the list,
 * and the page of absent ones adds nothing. Choosing a month runs the task in the logic, and count
 * and list follow from there.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { PagedList } from "@/core/paged_list";
import type { RecruiterStatisticJoinedModel } from "@/model/recruit_statistic_model";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { formatPhoneNumber } from "@/texts/text_utils";
import { FilterButton } from "@/widgets/filter/filter_button";
import { Page, warmLook } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { TeamCard } from "../team_card";
import { CompanyStatisticJoinLogic, CompanyStatisticNoLoginLogic } from "./census_logic";

export const CompanyStatisticJoinPage = observer(() => {
  const { colleagues, count, month, chooseMonth } = useLogic(CompanyStatisticJoinLogic);
  // A count of 0 is shown as 0; the dash stands for null, when the number is not known yet or
  // could not be loaded.
  return (
    <CensusPage title="新加入员工" colleagues={colleagues}>
      <div className="flex shrink-0 items-center justify-between pr-4 pl-16 font-semibold">
        <span>当月加入 {count ?? "–"} 人</span>
        <FilterButton
          title={DateTimeUtils.getMonthName(month)}
          icon="assets/image_recruit/communication_history_filter.png"
          isOn={false}
          onTap={chooseMonth.run}
        />
      </div>
    </CensusPage>
  );
});

export const CompanyStatisticNoLoginPage = observer(() => (
  <CensusPage title="未登录员工" colleagues={useLogic(CompanyStatisticNoLoginLogic).colleagues} />
));

interface CensusPageProps {
  title: string;
  colleagues: PagedList<RecruiterStatisticJoinedModel>;
  /**
   * Stands between the title bar and the list, and stays in place while the list scrolls or
   * reloads.
   */
  children?: ReactNode;
}

/**
 * Takes the list rather than a logic, so that both pages can use it. A colleague whose duty is
 * missing or empty gets the ribbon "人事专员".
 */
const CensusPage = ({ title, colleagues, children }: CensusPageProps) => (
  <Page title={title} {...warmLook} scrolls={false}>
    {children}
    <PagedListView list={colleagues} isLive className="pt-4">
      {({ avatar, realName, phone, interiorPostStr, companyName, enterTime, lastLoginTime }) => (
        <TeamCard
          avatar={avatar}
          title={realName}
          note={formatPhoneNumber(phone)}
          ribbon={interiorPostStr || "人事专员"}
          facts={{
            公司名称: companyName,
            加入时间: DateTimeUtils.getYYYYMMDDHHmm(enterTime),
            最后登录: DateTimeUtils.getYYYYMMDDHHmm(lastLoginTime),
          }}
        />
      )}
    </PagedListView>
  </Page>
);

export const CompanyStatisticJoinBinding = binding(CompanyStatisticJoinPage, CompanyStatisticJoinLogic);

export const CompanyStatisticNoLoginBinding = binding(CompanyStatisticNoLoginPage, CompanyStatisticNoLoginLogic);
