import { ChevronDown } from "lucide-react";
import { useState } from "react";
import { navigator } from "@/core/navigator";
import { binding } from "@/core/navigator_hooks";
import { Badge } from "./badge";
import { DropDown } from "./drop_down";
import { HelpBubble } from "./help_bubble";
import { Page } from "./page";
import { ReviewNote } from "./review_note";
import { TabPages, TabRow, Tabs } from "./tabs/tabs";
import { VelmoraStateButton } from "./velmora_choice";
import { VelmoraImage } from "./velmora_image";
import { VelmoraLongButton } from "./velmora_long_button";

export const title = "角标、说明与下拉面板";

const FILTERS = ["我发起的", "BOSS发起", "沟通中", "发过简历", "约过面试", "未读消息"];

const Rows = ({ of }: { of: string }) => (
  <div className="min-h-0 flex-1 scrolls-y px-16">
    {Array.from({ length: 30 }, (_, row) => (
      <p key={row} className="border-b border-line py-12 text-ink-soft">
        {of} {row + 1}
      </p>
    ))}
  </div>
);

/** A tap on the chosen tab opens its panel. */
const Filtered = () => {
  const [tab, setTab] = useState(0);
  const [filter, setFilter] = useState(0);
  const [isOpen, setOpen] = useState(false);
  const [isLong, setLong] = useState(false);
  const close = () => setOpen(false);
  return (
    <Page title="下拉面板" scrolls={false}>
      <Tabs
        index={tab}
        onChanged={(tab) => {
          setTab(tab);
          close();
        }}
      >
        <TabRow
          titles={[
            "全部",
            <span key="filter" className="flex items-center gap-4">
              {FILTERS[filter]}
              <ChevronDown className={`size-16 text-brand transition-transform ${isOpen ? "rotate-180" : ""}`} />
            </span>,
          ]}
          onTapAgain={(tab) => setOpen(tab === 1 && !isOpen)}
          className="px-4"
        />
        <DropDown
          isOpen={isOpen}
          onClose={close}
          panel={
            <div className="flex flex-wrap gap-12 p-16">
              {FILTERS.map((title, value) => (
                <VelmoraStateButton
                  key={title}
                  title={title}
                  value={value}
                  selected={value === filter}
                  onTap={() => {
                    setFilter(value);
                    close();
                  }}
                />
              ))}
              <VelmoraLongButton title={isLong ? "更短" : "更高"} onPressed={() => setLong(!isLong)} />
              {isLong && <p className="h-900 text-ink-faint">比屏幕更高的面板在里面滚动</p>}
            </div>
          }
        >
          <TabPages>
            <Rows of="全部" />
            <Rows of={FILTERS[filter]!} />
          </TabPages>
        </DropDown>
      </Tabs>
    </Page>
  );
};

const avatar = VelmoraImage.userAvatar("/storage/drawn/avatar/f1.svg", { width: 46, height: 46 });

export default () => (
  <div className="flex flex-col gap-16">
    <div className="flex items-center gap-24">
      <Badge count={3}>{avatar}</Badge>
      <Badge count={120}>{avatar}</Badge>
      <Badge count={120} most={99}>
        {avatar}
      </Badge>
      <Badge isDot>{avatar}</Badge>
      <Badge count={0}>{avatar}</Badge>
    </div>
    <div className="flex items-center justify-between">
      <span>系统通知</span>
      <span className="flex items-center gap-12">
        <Badge count={12} />
        <Badge isDot />
      </span>
    </div>
    <div className="flex items-center justify-between">
      <span className="flex items-center gap-6">
        签到红包
        <HelpBubble>求职者按时到面并签到后，红包会自动发放。</HelpBubble>
      </span>
      <HelpBubble label="怎么计算">同一个人多次沟通只算一次。</HelpBubble>
    </div>
    <ReviewNote isRefused={false}>正在审核中，通过后将通知您</ReviewNote>
    <ReviewNote isRefused>未通过审核：内容不清晰</ReviewNote>
    <VelmoraLongButton title="下拉面板" onPressed={() => navigator.openPage(binding(Filtered))} />
  </div>
);
