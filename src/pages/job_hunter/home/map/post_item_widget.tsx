/*
 * Draws one post as a card, with its kind, pay, company, tags and recruiter, and below them, if
 * wanted, buttons for the route and for collecting. As an observer it draws itself again when an
 * observable field it has read changes, so a new collected state needs no new props. It changes
 * nothing of the post itself: a tap on the title goes to the navigator, the route button hands the
 * post's place to gotoNav, and collecting is left to the caller.
 */
import { MapPin } from "lucide-react";
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { showDirections } from "@/actions/directions";
import { asset } from "@/assets";
import { DictionaryEnum, nameOf } from "@/common/dictionary_controller";
import type { PostInfoModel } from "@/model/post_info_model";
import { AppNavigator } from "@/routes/app_navigator";
import { CompanyLine, RecruiterLine } from "@/widgets/posts/post_lines";
import { cityOf, distanceOf, salaryOf, tagsOf } from "@/widgets/posts/post_texts";
import { RedEnvelope } from "@/widgets/posts/red_envelope";

interface Props {
  post: PostInfoModel;
  /** With the way there and the collecting below it. */
  showButtons: boolean;
  /**
   * Called only from the button row, so it has no effect without showButtons. The caller must
   * change the post's collected field, or the icon stays as it was.
   */
  onCollect?: () => void;
}

/** The card of a post on the map and in its list. */
export const PostItemWidget = observer(({ post, showButtons, onCollect }: Props) => {
  // A missing type and a type of 0 both give an empty string, and then the badge is not drawn at
  // all.
  const kind = post.type ? nameOf(post.type, DictionaryEnum.recruitmentPostType) : "";
  // Only an exact 1 counts: 0, null and undefined all show the empty state.
  const isCollected = post.collected === 1;
  const isRed = post.redPacket === 1;
  return (
    <article className="relative px-18 pt-17 pb-7">
      <div className="flex items-end">
        {kind && (
          <span className="mr-12 shrink-0 rounded-tl-[calc(8*var(--spacing))] rounded-tr-[1px] rounded-br-[calc(8*var(--spacing))] rounded-bl-[1px] bg-linear-to-r from-brand to-[#FAA7A7] px-6 py-2 text-9 text-white">
            {kind}
          </span>
        )}
        <button
          type="button"
          className="max-w-[8.1em] min-w-0 truncate text-left text-16 font-medium presses-card"
          onClick={() => void AppNavigator.toPostDetail(post)}
        >
          {post.title}
        </button>
        {isRed && (
          <span className="ml-4 flex shrink-0">
            <RedEnvelope />
          </span>
        )}
        <span className="ml-auto shrink-0 pl-8 text-15 font-medium text-brand">{salaryOf(post)}</span>
      </div>
      <CompanyLine post={post} className="mt-10 text-ink-soft *:first:flex-1" />
      {/* One line: the last tag takes the room that is left, and goes when that is too little. */}
      <div className="mt-4 flex h-24 flex-wrap gap-10 overflow-hidden">
        {tagsOf(post).map((tag) => (
          <span
            key={tag}
            className={`max-w-full truncate rounded-4 px-12 last:max-w-max last:grow last:basis-60 text-11 leading-24 text-ink-soft ${isRed ? "bg-white/60 inset-ring inset-ring-line" : "bg-[#F1F1F1]/60"}`}
          >
            {tag}
          </span>
        ))}
      </div>
      <RecruiterLine post={post} className="mt-13">
        {distanceOf(post) ? `距离 ${distanceOf(post)}` : cityOf(post)}
      </RecruiterLine>
      {showButtons && (
        <div className="mt-12 flex justify-end gap-10 border-t border-line pt-6">
          <CardButton onTap={() => gotoNav(post)}>
            <MapPin className="size-14 fill-[#F57423] text-white" />
            路线
          </CardButton>
          <CardButton isPressed={isCollected} onTap={onCollect}>
            <img
              src={asset(`assets/images/${isCollected ? "collectioned" : "collection"}.png`)}
              alt=""
              className="size-15 object-contain"
            />
            收藏
          </CardButton>
        </div>
      )}
    </article>
  );
});

/**
 * The route button leaves isPressed out, so React writes no aria-pressed and it is told as a plain
 * button; the collecting one passes true or false and is told as a toggle. The unseen ::before box
 * reaches 5 units out on each side, and the row's gap is 10, so the two tap areas meet without
 * overlapping.
 */
const CardButton = ({
  isPressed,
  onTap,
  children,
}: {
  isPressed?: boolean;
  onTap?: () => void;
  children: ReactNode;
}) => (
  <button
    type="button"
    aria-pressed={isPressed}
    className="relative flex items-center gap-5 rounded-4 bg-[#F1F1F1]/60 px-13 py-6 text-12 text-ink-soft before:absolute before:-inset-x-5 before:-inset-y-8"
    onClick={onTap}
  >
    {children}
  </button>
);

/**
 * The name falls back to an empty string, while the coordinates go on as they are. The void drops
 * the result, so the tap handler returns nothing.
 */
const gotoNav = ({ corporationName, latitude, longitude }: PostInfoModel) =>
  void showDirections({ name: corporationName ?? "", latitude, longitude });
