import type { ReactNode } from "react";
import { navigator } from "@/core/navigator";
import { IconButton } from "@/widgets/icon_button";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { VelmoraAppBar } from "@/widgets/velmora_app_bar";
import { VelmoraImage } from "@/widgets/velmora_image";

interface FrameProps {
  titles: string[];
  /** Where the owner does not keep it, the first one is chosen at the start. */
  index?: number;
  onChanged?: (index: number) => void;
  barColor?: string;
  /** A page for each title. */
  children: ReactNode;
}

/** The message tab of either role: its tabs stand in the app bar, beside the way to the search. */
export const MessageFrame = ({ titles, index, onChanged, barColor, children }: FrameProps) => (
  <div className="flex h-full flex-col bg-white">
    <Tabs index={index} onChanged={onChanged}>
      <VelmoraAppBar
        isBack={false}
        bgColor={barColor}
        tabs={<TabRow look="title" titles={titles} />}
        actions={
          <IconButton label="搜索" onTap={() => void navigator.open("/jobhunter/conversation/search")}>
            <VelmoraImage source="assets/images/search.svg" width={18} height={18} color="var(--color-ink)" />
          </IconButton>
        }
      />
      <TabPages>{children}</TabPages>
    </Tabs>
  </div>
);
