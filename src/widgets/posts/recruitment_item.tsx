/*
 * Draws a post as a card: kind, title and pay, then the company, the tags, and a last line with
 * recruiter and place. The card keeps no state; its look follows from the post's fields and the
 * flags of the list around it, and both taps are handed to the caller. With showDistance the city
 * still stands in whenever no distance can be told.
 */
import { observer } from "mobx-react-lite";
import { DictionaryEnum, nameOf } from "@/common/dictionary_controller";
import type { PostInfoModel } from "@/model/post_info_model";
import { PostType } from "@/shared/codes";
import { Drawing } from "../drawing";
import { VelmoraImage } from "../velmora_image";
import { CompanyLine, PostTag, RecruiterLine } from "./post_lines";
import { cityOf, distanceOf, salaryOf, tagsOf } from "./post_texts";
import { RedEnvelope } from "./red_envelope";

interface RecruitmentItemProps {
  post: PostInfoModel;
  onTap: () => void;
  /** In the home feed: posts that were opened turn grey. */
  isHome?: boolean;
  /** The form of work that goes without saying there. */
  usual?: number | null;
  /** False on the company's own page. */
  showCompany?: boolean;
  /** How far away the post is, instead of its city. */
  showDistance?: boolean;
  /** With it the card can be waved away. */
  onInappropriate?: () => void;
}

/** The one card of a post in every list. */
export const RecruitmentItem = observer(
  ({
    post,
    onTap,
    isHome = false,
    usual = PostType.fullTime,
    showCompany = true,
    showDistance = false,
    onInappropriate,
  }: RecruitmentItemProps) => {
    // Only an explicit false counts as opened; a post whose latest is missing keeps its colours.
    // Pay and company line then drop their own colour classes, so that they take on the grey of
    // the whole card.
    const isViewed = isHome && post.latest === false;
    const isRed = post.redPacket === 1;
    // The empty text keeps the label from being drawn. A post of the usual type gets none, nor
    // does one without a type; with usual set to null, each post that has a type is labelled.
    const kind = post.type === null || post.type === usual ? "" : nameOf(post.type, DictionaryEnum.recruitmentPostType);
    // The isolate class keeps the card's layers to itself: the red backdrop lies at -1, behind the
    // contents but not behind the page, the title button's before layer at 1, and the remove
    // button at 2. That button must stay above the title's layer to get its own taps. The two are
    // siblings, not nested, so a tap on one does not also reach the other's handler.
    return (
      <article className={`relative isolate rounded-12 bg-white px-14 pt-14 pb-12 ${isViewed ? "text-ink-faint" : ""}`}>
        {isRed && (
          <Drawing
            source="assets/images/recruitment_item_red_packet_bg.png"
            className="absolute inset-0 -z-1 overflow-hidden rounded-12"
          />
        )}
        <div className="flex h-25 items-center">
          {kind && (
            <span className="mr-6 shrink-0 rounded-4 bg-linear-to-r from-brand to-[#FAA7A7] px-5 text-11 leading-18 text-white">
              {kind}
            </span>
          )}
          <button
            type="button"
            className="max-w-160 min-w-0 truncate text-left text-18 font-medium tracking-[-0.02em] [font-feature-settings:'halt'] presses-card before:z-1 before:rounded-12"
            onClick={() => onTap()}
          >
            {post.title}
          </button>
          {isRed && (
            <span className="ml-6 flex shrink-0">
              <RedEnvelope />
            </span>
          )}
          <span className={`ml-auto shrink-0 pl-8 text-16 font-medium ${isViewed ? "" : "text-brand"}`}>
            {salaryOf(post)}
          </span>
        </div>
        {showCompany && <CompanyLine post={post} className={`mt-5 h-18 ${isViewed ? "" : "text-ink-soft"}`} />}
        <div className="mt-10 flex min-h-20 flex-wrap gap-6">
          {tagsOf(post).map((tag) => (
            <PostTag key={tag} isRed={isRed}>
              {tag}
            </PostTag>
          ))}
        </div>
        <RecruiterLine post={post} className="mt-12">
          {(showDistance && distanceOf(post)) || cityOf(post)}
          {onInappropriate && (
            <button
              type="button"
              aria-label="不感兴趣"
              className="relative z-2 ml-10 flex shrink-0 before:absolute before:-inset-16 print:hidden"
              onClick={() => onInappropriate()}
            >
              <VelmoraImage source="assets/images/remove.svg" width={8} height={8} />
            </button>
          )}
        </RecruiterLine>
      </article>
    );
  },
);
