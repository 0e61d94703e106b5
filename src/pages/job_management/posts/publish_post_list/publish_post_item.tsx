/*
 * Draws a post as a card in the recruiter's list: a large button with its facts and, for a paused
 * post, a strip with a button to resume. The two buttons stand side by side and not one in the
 * other, so a tap on resuming doesn't open the post's page as well. The card keeps no state; it
 * reads the post and calls back to its owner.
 */
import { observer } from "mobx-react-lite";
import type { PublishPostManagerListModelRows } from "@/model/recruit_talent/publish_post_manager_list_model";
import { cardKind, cards } from "@/pages/props/cards";
import { PostStatus, PostType } from "@/shared/codes";
import { ownPostPay } from "@/widgets/posts/choose_own_post";
import { RedEnvelope } from "@/widgets/posts/red_envelope";
import { VelmoraImage } from "@/widgets/velmora_image";

/** By their numbers. */
const STATES = ["已关闭", "开放中", "审核失败", "已关闭"];

interface Props {
  post: PublishPostManagerListModelRows;
  onTap: () => void;
  /** Opens a paused post again. */
  onReopen: () => void;
}

/** One of the recruiter's own posts; only what is open has colours. */
export const PublishPostItemWidget = observer((props: Props) => (
  <div className="rounded-6 bg-white">
    <Facts {...props} />
    {props.post.isPaused && (
      <div className="mx-14 flex items-center justify-between gap-12 border-t-[0.5px] border-line py-8 text-13 text-ink-soft">
        您超过60天未上线，已暂停招聘
        <button
          type="button"
          className="relative h-28 shrink-0 rounded-14 bg-brand-gradient px-14 text-white before:absolute before:-inset-8"
          onClick={props.onReopen}
        >
          恢复招聘
        </button>
      </div>
    )}
  </div>
));

/**
 * The label at the right follows a rank: a review comes before a pause, and a pause before the
 * plain state. A closed post that is paused thus reads 已暂停, not 已关闭. Without either mark the
 * status is the index into STATES, so 1 gives 开放中, and a null status counts as 0 and gives 已关闭.
 */
const Facts = observer(({ post, onTap }: Props) => {
  // Decides the colours throughout: when the post isn't open, the button's grey is inherited by
  // the texts, whose own colours are left out. The red envelope asks for more and is also dimmed
  // when coins are lacking.
  const isOpen = post.status === PostStatus.OPEN;
  // Empty facts are dropped before the bars are drawn between them, so a post without a background
  // shows three facts and two bars, with no gap.
  const facts = [post.city, post.background, post.experience, ownPostPay(post)].filter(Boolean);
  // Inside the button there are spans in place of blocks, since a button may hold phrasing content
  // only.
  return (
    <button
      type="button"
      className={`presses-row block w-full rounded-6 bg-white px-14 py-14 text-left ${isOpen ? "" : "text-[#C6C6C6]"}`}
      onClick={onTap}
    >
      <span className="flex items-center gap-6">
        <span className="truncate text-20 leading-28 font-medium">{post.postName}</span>
        {post.redPacket === 1 && (
          <span className={`flex shrink-0 ${isOpen && !post.lacksCoins ? "" : "opacity-40 grayscale"}`}>
            <RedEnvelope />
          </span>
        )}
        {post.type === PostType.partTime && (
          <span
            className={`shrink-0 rounded-tl-8 rounded-tr-1 rounded-br-[8px] rounded-bl-[1px] px-5 text-9 leading-14 text-white ${isOpen ? "bg-linear-to-r from-brand to-[#FAA7A7]" : "bg-[#C6C6C6]"}`}
          >
            兼职
          </span>
        )}
        <span className={`ml-auto shrink-0 pl-6 text-14 ${isOpen ? "text-[#23C61B]" : ""}`}>
          {post.isInReview ? "审核中" : post.isPaused ? "已暂停" : STATES[post.status ?? 0]}
        </span>
      </span>
      <span className={`mt-8 flex items-center text-13 ${isOpen ? "text-ink-soft" : ""}`}>
        {facts.map((fact, at) => (
          <span key={at} className="flex min-w-0 items-center not-first:shrink-0">
            {at > 0 && <span className="mx-8 h-12 w-px shrink-0 bg-current opacity-50" />}
            <span className="truncate">{fact}</span>
          </span>
        ))}
      </span>
      {post.prop && (
        <span
          className={`mt-10 inline-flex items-center gap-4 rounded-4 px-8 py-3 text-12 ${isOpen ? "bg-[#FFF5F5] text-[#FDA642]" : "bg-ground"}`}
        >
          <VelmoraImage
            source="assets/image_recruit/icon_prop_diamond.svg"
            width={13}
            height={13}
            color={isOpen ? undefined : "#C6C6C6"}
          />
          {cards[cardKind(post)].title}
        </span>
      )}
    </button>
  );
});
