import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { asset } from "@/assets";
import { VelmoraImage } from "@/widgets/velmora_image";
import type { TalentFeed } from "../talents/talent_feed";

/** The top of the search pages. */
export const SearchHeader = ({ children }: { children: ReactNode }) => (
  <header
    className="shrink-0 pt-[env(safe-area-inset-top,0px)]"
    style={{ background: `url("${asset("assets/image_recruit/communication_history_bg.png")}") center / 100% 100%` }}
  >
    {children}
  </header>
);

interface SearchBoxProps {
  feed: TalentFeed;
  /** What stands beside the post: the field, or what leads to it. */
  children: ReactNode;
}

/** The post for which talents are looked for, and the keyword. */
export const TalentSearchBox = observer(({ feed, children }: SearchBoxProps) => (
  <div className="flex h-38 min-w-0 flex-1 items-center rounded-19 border border-[#F53333] bg-white text-13">
    <button type="button" className="flex h-full items-center gap-4 pr-10 pl-14" onClick={() => feed.choosePost.run()}>
      <span className="max-w-84 truncate">{feed.post.postName}</span>
      <VelmoraImage source="assets/images/arrow_down.svg" width={10} height={10} />
    </button>
    <span className="h-14 w-px shrink-0 bg-line" />
    {children}
  </div>
));
