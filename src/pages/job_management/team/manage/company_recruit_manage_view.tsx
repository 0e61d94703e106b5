/*
 * Draws the company management page: a header with doors to the areas of the team's work, and
 * under it the census figures as tiles. One flag in the profile, `isAdministrator`, decides what
 * is offered: the administrator also gets the approval button, the last door and the footer button
 * for handing the role over. Doors and tiles are tables at module level which the components map
 * over, so an entry is added there and not in the markup.
 */
import { observer } from "mobx-react-lite";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { CompanyCensusModel } from "@/model/company_census";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { PartHeading } from "@/widgets/heading";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { SystemColor, SystemStateBar } from "@/widgets/system_state_bar";
import { VelmoraAppBar } from "@/widgets/velmora_app_bar";
import { VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { VelmoraRefresh } from "@/widgets/velmora_refresh";
import { CompanyRecruitManageLogic } from "./company_recruit_manage_logic";

/** In the order of their icons; the last one is for the administrator alone. */
const doors = [
  { title: "同事管理", onTap: RecruiterNavigator.toCompanyColleague },
  { title: "职位相关", onTap: () => navigator.open("/job_management/me/post_correlation") },
  { title: "招聘数据", onTap: RecruiterNavigator.toCompanyStatistic },
  { title: "道具分配", onTap: () => navigator.open("/job_management/prop_allocation_list") },
];

/**
 * Each `figure` names a field of the census. `as const` keeps these names as literal types, so
 * `census[figure]` is checked against the model and a misspelt field does not compile. When
 * `enter` is 12 the tile reads "12 人"; a field that is null or undefined reads 0, and a dash
 * stands there as long as no census has come.
 */
const tiles = [
  {
    title: "近一年内加入人数",
    figure: "enter",
    unit: "人",
    onTap: () => navigator.open("/job_management/me/manage/statistic/this_year"),
  },
  {
    title: "超过30天未登录人数",
    figure: "nologin",
    unit: "人",
    onTap: () => navigator.open("/job_management/me/manage/statistic/no_logic"),
  },
  {
    title: "库存道具",
    figure: "prop",
    unit: "个",
    onTap: () => navigator.open("/job_management/me/manage/statistic/prop"),
  },
] as const;

/**
 * The doors get their pictures by position: index 0 shows icon 1 and index 3 shows icon 4. Leaving
 * out the last door with `slice(0, -1)` therefore keeps the others' icons right, while changing
 * the order of `doors` would mix them up. Doors are called through `() => onTap()`, so the click
 * event is not passed to the navigator functions as an argument.
 */
export const CompanyRecruitManagePage = observer(() => {
  // Pulling the page down runs `census.load`, and `LoadedView` draws from the same loader. Inside
  // its render function `census` means the loaded model and hides this loader of the same name.
  const { census } = useLogic(CompanyRecruitManageLogic);
  // Undefined as long as there is no user info, which counts as not being the administrator: three
  // of the four doors are drawn, with neither the approval button nor the footer.
  const isAdministrator = find(ProfileController).userInfo?.isAdministrator;
  return (
    <SystemStateBar color={SystemColor.white}>
      <Page
        appBar={null}
        isGrey
        scrolls={false}
        footer={
          isAdministrator && (
            <VelmoraLongButton title="转让管理员" onPressed={RecruiterNavigator.toCompanyTransferAdmin} />
          )
        }
      >
        <header className="shrink-0 bg-brand-gradient text-white">
          <VelmoraAppBar
            barTitle="企业管理"
            titleColor="white"
            backColor="white"
            bgColor="transparent"
            actions={
              isAdministrator && (
                <button
                  type="button"
                  className="h-44 px-12 text-15"
                  onClick={() => RecruiterNavigator.toCompanyApproveColleague()}
                >
                  企业审批
                </button>
              )
            }
          />
          <nav className="mx-12 mt-8 mb-16 flex rounded-12 bg-white/15 py-4">
            {(isAdministrator ? doors : doors.slice(0, -1)).map(({ title, onTap }, at) => (
              <button
                key={title}
                type="button"
                className="flex flex-1 flex-col items-center gap-8 py-12 text-13"
                onClick={() => onTap()}
              >
                <VelmoraImage
                  source={`assets/image_recruit/recruiter_company_manage_icon_${at + 1}.png`}
                  width={28}
                  height={28}
                />
                {title}
              </button>
            ))}
          </nav>
          <div className="h-14 rounded-t-14 bg-ground" />
        </header>
        <VelmoraRefresh onRefresh={census.load} className="px-12">
          <PartHeading>数据统计</PartHeading>
          <div className="flex flex-col">
            <LoadedView of={census} isLive known={<Tiles census={null} />}>
              {(census) => <Tiles census={census} />}
            </LoadedView>
          </div>
        </VelmoraRefresh>
      </Page>
    </SystemStateBar>
  );
});

/** Before the figures are there, they lead to their lists all the same. */
const Tiles = ({ census }: { census: CompanyCensusModel | null }) => (
  <div className="grid grid-cols-2 gap-10 pt-12">
    {tiles.map(({ title, figure, unit, onTap }) => (
      <button
        key={title}
        type="button"
        className="presses-row rounded-12 bg-white px-14 py-14 text-left"
        onClick={() => onTap()}
      >
        <span className="block text-13 text-ink-faint">{title}</span>
        <span className="mt-6 block text-12 text-ink-faint">
          <span className={`font-digits text-26 leading-34 ${census ? "text-ink" : ""}`}>
            {census ? (census[figure] ?? 0) : "–"}
          </span>{" "}
          {unit}
        </span>
      </button>
    ))}
  </div>
);

/**
 * Ties the page to the logic class from which it takes `census`.
 */
export const CompanyRecruitManageBinding = binding(CompanyRecruitManagePage, CompanyRecruitManageLogic);
