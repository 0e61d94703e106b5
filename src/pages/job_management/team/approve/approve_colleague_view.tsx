/*
 * Shows the requests to join the company on two tabs, one for those still waiting and one for
 * those already decided. Both tabs draw the same card and differ in what they hand to it: the
 * first gives two buttons that run the decide task, the second gives the date and the outcome.
 * Titles and lists come from the logic, so a decision shows up here once the lists have been
 * refreshed.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { ApproveModel } from "@/model/colleague_model";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { TeamCard } from "../team_card";
import { CompanyApproveColleagueLogic, Decision } from "./approve_colleague_logic";

export const CompanyApproveColleaguePage = observer(() => {
  const { titles, pending, done, decide } = useLogic(CompanyApproveColleagueLogic);
  // The order of the two pages has to match the order of titles, which puts the waiting requests
  // first.
  return (
    <Page title="审批管理" isGrey scrolls={false}>
      <Tabs>
        <TabRow titles={titles} className="px-4 pb-4" />
        <TabPages swipes>
          <PagedListView list={pending} isLive>
            {(request) => (
              <RequestCard
                request={request}
                actions={[
                  { title: "同意", onTap: () => decide.run(request, Decision.accept) },
                  { title: "拒绝", look: "text-[#037AFF]", onTap: () => decide.run(request, Decision.reject) },
                ]}
              />
            )}
          </PagedListView>
          <PagedListView list={done} isLive>
            {(request) => (
              <RequestCard
                request={request}
                facts={{
                  审批时间: DateTimeUtils.getYYYYMMddWithSlash(request.approveTime),
                  审批结果: results[request.status ?? 0],
                }}
              />
            )}
          </PagedListView>
        </TabPages>
      </Tabs>
    </Page>
  );
});

/**
 * Looked up by the status of a request. A missing status is read as 0, which has no entry, so the
 * outcome stays blank.
 */
const results: Record<number, React.ReactNode> = {
  [Decision.accept]: <span className="text-[#23C61B]">审核通过</span>,
  [Decision.reject]: <span className="text-brand">审核失败</span>,
};

type CardProps = React.ComponentProps<typeof TeamCard>;

/**
 * The date of the request comes first, and the facts passed in follow it. Waiting requests pass no
 * facts, and decided ones pass no actions.
 */
const RequestCard = ({
  request: { name, post, phone, createTime },
  facts,
  actions,
}: { request: ApproveModel } & Partial<Pick<CardProps, "facts" | "actions">>) => (
  <TeamCard
    avatar={null}
    title={name}
    aside={post}
    note={phone}
    facts={{ 申请时间: DateTimeUtils.getYYYYMMddWithSlash(createTime), ...facts }}
    actions={actions}
  />
);

export const CompanyApproveColleagueBinding = binding(CompanyApproveColleaguePage, CompanyApproveColleagueLogic);
