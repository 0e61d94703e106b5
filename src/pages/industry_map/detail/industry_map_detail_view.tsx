/*
 * Shows one industry under a header picture, with its figures in five tabs. The view passes only
 * the industry's code to the tabs, and each loads its own data from it. The header takes its texts
 * from the same controller and can close the page.
 */
import { observer } from "mobx-react-lite";
import { asset } from "@/assets";
import { binding, useLogic } from "@/core/navigator_hooks";
import { SystemColor, SystemStateBar } from "@/widgets/system_state_bar";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { VelmoraAppBar } from "@/widgets/velmora_app_bar";
import { StreetsTab, TownsTab } from "./areas_tab";
import { HotTab } from "./hot_tab";
import { IndustryMapDetailController } from "./industry_map_detail_controller";
import { SalaryTab } from "./salary_tab";
import { TrendTab } from "./trend_tab";

/**
 * The order must match the children of TabPages, since titles and pages are given apart and
 * nothing else here ties them: the third title belongs to TrendTab.
 */
const TABS = ["热门企业", "薪资一览", "招聘趋势", "热招乡镇", "热招街道"];

/**
 * The tab row is pulled up by 14 and lies above the header, so its rounded corners show over the
 * picture.
 */
export const IndustryMapDetailView = observer(() => {
  const { industryCode } = useLogic(IndustryMapDetailController);
  return (
    <SystemStateBar color={SystemColor.white}>
      <div className="flex h-full flex-col bg-ground">
        <Header />
        <Tabs>
          <TabRow
            titles={TABS}
            look="narrow"
            fontSize={13}
            isStretched
            hasBar
            className="z-10 -mt-14 rounded-t-14 bg-ground px-8"
          />
          <TabPages swipes>
            <HotTab industryCode={industryCode} />
            <SalaryTab industryCode={industryCode} />
            <TrendTab industryCode={industryCode} />
            <TownsTab industryCode={industryCode} />
            <StreetsTab industryCode={industryCode} />
          </TabPages>
        </Tabs>
      </div>
    </SystemStateBar>
  );
});

/**
 * The button for other industries closes this page rather than opening another, which leads back
 * to the page beneath it.
 */
const Header = observer(() => {
  const { industryName, updateText, chooseOther } = useLogic(IndustryMapDetailController);
  return (
    <header
      className="relative flex shrink-0 flex-col bg-cover bg-center text-white"
      style={{ backgroundImage: `url("${asset("assets/images/industry_map_detail_topbg.png")}")` }}
    >
      <VelmoraAppBar bgColor="transparent" backColor="white" />
      <div className="px-27 pt-10">
        <p className="truncate text-13">{updateText}</p>
        <h1 className="mt-3 truncate text-30 font-semibold">{industryName}</h1>
      </div>
      <button
        type="button"
        className="mt-10 mr-30 mb-25 h-27 self-end rounded-27 bg-[#F3F2F2]/31 px-10 text-11 font-medium"
        onClick={chooseOther}
      >
        了解其他行业 &gt;
      </button>
    </header>
  );
});

export const IndustryMapDetailBinding = binding(IndustryMapDetailView, IndustryMapDetailController);
