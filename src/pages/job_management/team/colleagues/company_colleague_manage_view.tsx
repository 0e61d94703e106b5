/*
 * Shows the administrator's colleagues, the banned ones and the company log on three tabs. The
 * page, the filters and each card fetch the same logic through useLogic, so a search, a tap on a
 * card and the lists work on one state. Cards do not change anything themselves: a tap runs a task
 * of the logic, and the refreshed lists then draw the result.
 */
import { ChevronDown, Phone } from "lucide-react";
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { ColleagueModel, CompanyLogModel } from "@/model/colleague_model";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { formatPhoneNumber } from "@/texts/text_utils";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { BarButton } from "@/widgets/velmora_app_bar";
import { VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraSearchBar } from "@/widgets/velmora_search_bar";
import { TeamCard } from "../team_card";
import { CompanyColleagueManageLogic } from "./company_colleague_manage_logic";

export const CompanyColleagueManagePage = observer(() => {
  const { colleagues, banned, logs } = useLogic(CompanyColleagueManageLogic);
  // The three titles and the three pages below them are matched by their order, so a new tab needs
  // its place in both.
  return (
    <Page
      title="同事管理"
      isGrey
      appBar={{ actions: <BarButton title="邀请同事" onTap={RecruiterNavigator.toCompanyInviteColleague} /> }}
      scrolls={false}
    >
      <Tabs>
        <TabRow titles={["我的同事", "已封禁成员", "公司日志"]} />
        <TabPages swipes>
          <div className="flex min-h-0 flex-1 flex-col">
            <Filters />
            <PagedListView list={colleagues} isLive>
              {(colleague) => <ColleagueCard colleague={colleague} />}
            </PagedListView>
          </div>
          <PagedListView list={banned} isLive className="pt-4">
            {(colleague) => <ColleagueCard colleague={colleague} isBanned />}
          </PagedListView>
          <PagedListView list={logs} isLive className="pt-4">
            {(log) => <LogRow log={log} />}
          </PagedListView>
        </TabPages>
      </Tabs>
    </Page>
  );
});

/**
 * Typing changes the name alone, and the list is loaded when the search is submitted. Emptying the
 * field is the exception, as setName then restarts the list itself. The button reads "全部职务" until
 * a duty has been chosen, and afterwards the name of that duty.
 */
const Filters = observer(() => {
  const { name, setName, duty, chooseDuty, colleagues } = useLogic(CompanyColleagueManageLogic);
  return (
    <div className="flex shrink-0 gap-10 px-12 pt-4 pb-12">
      <VelmoraSearchBar
        hintText="搜索同事姓名"
        searchBarColor="white"
        value={name}
        onChange={setName}
        onSubmitted={colleagues.restart}
      />
      <button
        type="button"
        className="relative flex h-34 max-w-140 shrink-0 items-center gap-4 rounded-34 bg-white px-14 text-13 before:absolute before:-inset-y-5 before:inset-x-0"
        onClick={() => chooseDuty.run()}
      >
        <span className="truncate">{duty?.name ?? "全部职务"}</span>
        <ChevronDown className="size-14 shrink-0 text-ink-faint" />
      </button>
    </div>
  );
});

/**
 * The same card serves two tabs. A banned colleague can just be unbanned. Anybody else can be
 * given another duty and, unless it is the signed-in user, be banned or removed.
 */
const ColleagueCard = observer(({ colleague, isBanned = false }: { colleague: ColleagueModel; isBanned?: boolean }) => {
  const { call, switchDuty, decide, isOneself } = useLogic(CompanyColleagueManageLogic);
  const { avatar, realName, interiorPostStr, phone, enterTime } = colleague;
  // Both need a confirmation, which the decide task asks for, so a tap alone does not send
  // anything.
  const others = [
    { title: "禁用账号", onTap: () => decide.run("block", colleague) },
    { title: "请离企业", onTap: () => decide.run("kit", colleague) },
  ];
  // A colleague without a phone number gets no button to call, since the fact is then the empty
  // value itself.
  return (
    <TeamCard
      avatar={avatar}
      title={realName}
      aside={interiorPostStr}
      facts={{
        联系方式: phone && (
          <button
            type="button"
            className="relative flex items-center gap-6 before:absolute before:-inset-x-16 before:-inset-y-9"
            onClick={() => call(colleague)}
          >
            {formatPhoneNumber(phone)}
            <Phone className="size-13 text-brand" />
          </button>
        ),
        加入时间: DateTimeUtils.getYYYYMMddWithSlash(enterTime),
      }}
      actions={
        isBanned
          ? [{ title: "撤销封禁", look: "text-[#037AFF]", onTap: () => decide.run("unblock", colleague) }]
          : [{ title: "更换职务", onTap: () => switchDuty.run(colleague) }, ...(isOneself(colleague) ? [] : others)]
      }
    />
  );
});

/** By their numbers. */
const EVENTS = ["", "修改公司信息", "加入企业", "账号被禁用", "离开企业", "切换岗位"];

/**
 * The type of an event is its place in EVENTS, so 3 reads "账号被禁用" and the order of that array must
 * not change. A missing type counts as 0 and gives the empty first text, and a number past the end
 * gives no text either. The line keeps its minimum height in both cases, so the rows stay alike.
 */
const LogRow = ({ log }: { log: CompanyLogModel }) => (
  <div className="px-12 pb-10">
    <div className="flex items-center gap-12 rounded-12 bg-white px-16 py-14">
      <VelmoraImage source="assets/image_recruit/company_log_icon.png" width={36} height={36} />
      <div className="min-w-0 flex-1">
        <p className="flex items-baseline justify-between gap-12">
          <span className="truncate text-15 font-medium">{log.relationName}</span>
          <span className="shrink-0 text-12 text-ink-faint">{DateTimeUtils.getYYYYMMDDHHmm(log.createTime)}</span>
        </p>
        <p className="mt-2 min-h-18 text-13 text-ink-soft">{EVENTS[log.type ?? 0]}</p>
      </div>
    </div>
  </div>
);

/**
 * Pairs the page with its logic, from which the filters and the cards read as well.
 */
export const CompanyColleagueManageBinding = binding(CompanyColleagueManagePage, CompanyColleagueManageLogic);
