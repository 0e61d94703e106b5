/*
 * Shows tab rows in various looks, and opens two full pages on which tabs have content. The rows
 * on the sample itself have no pages below them: each stands in its own `Tabs`, which keeps the
 * selection, so choosing in one leaves the others alone. The opened pages compare swiped tabs with
 * tabs that are only switched.
 */
import { ChevronDown } from "lucide-react";
import { navigator } from "@/core/navigator";
import { binding } from "@/core/navigator_hooks";
import { Badge } from "../badge";
import { Page } from "../page";
import { VelmoraLongButton } from "../velmora_long_button";
import { VelmoraToast } from "../velmora_toast";
import { TabPages, TabRow, Tabs } from "./tabs";

export const title = "标签页";

const FEW = ["消息", "新职位", "看过我"];
/**
 * Titles and pages are matched by position alone, so both are made from the same array.
 */
const MANY = ["账号问题", "职位问题", "道具问题", "支付与发票", "隐私与安全", "其他"];

/** Its rows keep their place while another tab is looked at. */
const Rows = ({ of }: { of: string }) => (
  <div className="min-h-0 flex-1 scrolls-y px-16">
    <input placeholder="输入的文字也会留下" className="h-44 w-full border-b border-line" />
    {Array.from({ length: 30 }, (_, row) => (
      <p key={row} className="border-b border-line py-12 text-ink-soft">
        {of} {row + 1}
      </p>
    ))}
  </div>
);

/**
 * The page itself does not scroll, as each tab's rows do so by themselves; that is how every tab
 * has a scroll position of its own.
 */
const Swiped = () => (
  <Page title="可以滑动的标签页" scrolls={false}>
    <Tabs>
      <TabRow titles={MANY} hasBar className="px-4" />
      <TabPages swipes>
        {MANY.map((title) => (
          <Rows key={title} of={title} />
        ))}
      </TabPages>
    </Tabs>
  </Page>
);

/**
 * `Tabs` has to enclose the whole page here: the row sits in the app bar and the contents in the
 * body, and both read the selection from the same context.
 */
const InAppBar = () => (
  <Tabs>
    <Page appBar={{ tabs: <TabRow titles={FEW} look="title" /> }} scrolls={false}>
      <TabPages>
        {FEW.map((title) => (
          <Rows key={title} of={title} />
        ))}
      </TabPages>
    </Page>
  </Tabs>
);

/**
 * In the last row the titles are elements, not strings, so `TabRow` adds no ellipsis to them. Its
 * toast comes only from a tap on the tab that is already selected; the tap that selects a tab does
 * not show it.
 */
export default () => (
  <div className="flex flex-col gap-8">
    <Tabs>
      <TabRow titles={FEW} />
    </Tabs>
    <Tabs>
      <TabRow titles={FEW} look="red" isStretched />
    </Tabs>
    <Tabs>
      <TabRow titles={FEW.slice(1)} isStretched hasBar />
    </Tabs>
    <Tabs>
      <TabRow titles={MANY} look="chips" fontSize={14} />
    </Tabs>
    <div className="bg-brand-gradient text-white">
      <Tabs>
        <TabRow titles={MANY} look="heading" />
      </Tabs>
      <Tabs>
        <TabRow titles={FEW} look="white" fontSize={13} />
      </Tabs>
    </div>
    <Tabs>
      <TabRow
        titles={[
          <span key="talks" className="flex items-center gap-4">
            消息
            <Badge count={3} />
          </span>,
          <span key="posts" className="flex">
            新职位
            <Badge isDot />
          </span>,
          <span key="filter" className="flex items-center gap-4">
            我发起的
            <ChevronDown className="size-16 text-brand" />
          </span>,
        ]}
        onTapAgain={() => VelmoraToast.show("又点了一次")}
      />
    </Tabs>
    <VelmoraLongButton title="可以滑动" onPressed={() => navigator.openPage(binding(Swiped))} />
    <VelmoraLongButton title="标题栏里，不能滑动" onPressed={() => navigator.openPage(binding(InAppBar))} />
  </div>
);
