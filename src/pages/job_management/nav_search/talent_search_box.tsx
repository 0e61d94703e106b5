/*
 * Builds the top of the search pages: a header with a picture behind it, and a white box that
 * joins the chosen post, the keyword and an optional button. The box holds no state of its own.
 * The keyword and its handlers pass straight through to the search bar, while the post comes from
 * the feed, whose choosePost task runs when the name is tapped.
 */
import { observer } from "mobx-react-lite";
import type { ComponentProps, ReactNode } from "react";
import { asset } from "@/assets";
import { VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraSearchBar } from "@/widgets/velmora_search_bar";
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

interface SearchBoxProps
  extends Pick<
    ComponentProps<typeof VelmoraSearchBar>,
    "value" | "onChange" | "onSubmitted" | "autoFocus" | "readOnly" | "onTapSearch"
  > {
  feed: TalentFeed;
  /** Stands at the end. */
  button?: ReactNode;
}

/** The post for which talents are looked for, and the keyword. */
export const TalentSearchBox = ({ feed, button, ...bar }: SearchBoxProps) => (
  <div className="flex h-38 min-w-0 flex-1 items-center rounded-38 border border-[#F53333] bg-white pr-3 text-13">
    <VelmoraSearchBar {...bar} hintText="输入关键词" searchBarColor="white" leading={<Post feed={feed} />} />
    {button}
  </div>
);

/**
 * Reads feed.post inside its own observer, because TalentSearchBox is a plain component and would
 * not redraw when the feed gets another post. The invisible before layer widens the tap area
 * beyond the small text.
 */
const Post = observer(({ feed }: { feed: TalentFeed }) => (
  <button
    type="button"
    className="relative flex items-center gap-4 before:absolute before:-inset-x-14 before:-inset-y-10"
    onClick={() => feed.choosePost.run()}
  >
    <span className="max-w-84 truncate">{feed.post.postName}</span>
    <VelmoraImage source="assets/images/arrow_down.svg" width={10} height={10} />
    <span className="mr-10 ml-4 h-14 w-px bg-line" />
  </button>
));
