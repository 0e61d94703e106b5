/*
 * Draws one job post from PostDetailLogic and hands the taps back to it. What the page was opened
 * with is shown until the detail reply replaces it, so the parts must cope with a record that is
 * still incomplete. The post's status then decides the shape: open with the action bar, closed
 * with its terms still told, or closed with a mere notice. The recruiter, the distance and the bar
 * are observers of their own, so a new distance, for instance, redraws that line and not the page.
 */
import { observer } from "mobx-react-lite";
import { isOnMap } from "@/actions/directions";
import { asset } from "@/assets";
import { binding, useLogic } from "@/core/navigator_hooks";
import { AppNavigator } from "@/routes/app_navigator";
import { PostStatus } from "@/shared/codes";
import { BarIcon, BottomBar } from "@/widgets/bottom_bar";
import { CustomPopupMenu } from "@/widgets/custom_pop_up_menu";
import { PartHeading } from "@/widgets/heading";
import { LoadedView } from "@/widgets/loaded_view";
import { useFailure } from "@/widgets/no_data_widget";
import { Page } from "@/widgets/page";
import { PlacePreview } from "@/widgets/places/place_preview";
import { PartTimeTerms, PostBasics, PostCompany, PostDescription } from "@/widgets/posts/post_sections";
import { joined, workDaysOf } from "@/widgets/posts/post_texts";
import { Arrow, Row } from "@/widgets/row";
import { VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { PostDetailLogic } from "./post_detail_logic";

/**
 * Serves twice: as the note on the description while a closed post still tells its terms, and as
 * the whole text when it doesn't.
 */
const CLOSED = "该职位已关闭";
/** In place of its pay a closed post says that it is closed. */
const withPay = { sattus: PostStatus.OPEN };

/**
 * A failed load shows in one of two places. With no title and no record LoadedView has the page to
 * itself; otherwise TryAgain floats over the sections that are there.
 */
export const PostDetailPage = observer(() => {
  const logic = useLogic(PostDetailLogic);
  // The logic has merged this already: the server's record if there is one, else the list's, with
  // later changes laid over it.
  const { post, detail } = logic;
  // A chat knows no more of a post than its number.
  const isUnknown = post.title === null && detail.value === null && detail.state !== "idle";
  // A status may be neither open nor closed. Then only the basics and the recruiter are drawn,
  // without bar, terms or notice.
  const isOpen = post.status === PostStatus.OPEN;
  const isClosed = post.status === PostStatus.CLOSED;
  // A closed post needs the word of the reply for this. Until then detail.value is null, the
  // comparison with true fails and the notice is shown; the terms take its place if the reply
  // brings tellsTerms.
  const hasTerms = isOpen || (isClosed && detail.value?.tellsTerms === true);
  return (
    <Page title="职位详情" appBar={{ actions: <More logic={logic} /> }} footer={isOpen && <Actions logic={logic} />}>
      {isUnknown ? (
        <div className="flex h-full flex-col">
          <LoadedView of={detail}>{() => null}</LoadedView>
        </div>
      ) : (
        <div className="px-24 pb-15">
          <PostBasics post={isOpen ? post : post.with({ redPacket: 0, ...(hasTerms && withPay) })} />
          <Recruiter logic={logic} />
          {hasTerms && post.isPartTime && <PartTimeTerms post={post} title="兼职信息" days={workDaysOf(post)} />}
          {hasTerms && (
            <>
              <PostDescription post={post} note={isClosed ? CLOSED : undefined} />
              <PostCompany post={post} onTap={logic.jumpCompanyDetail} />
              <PlacePreview place={post} address={post.postAddress ?? ""} onTap={logic.jumpCompanyMap} />
              {isOnMap(post) && <Distance logic={logic} />}
              <SafetyNote />
            </>
          )}
          {isClosed && !hasTerms && (
            <section className="pt-20">
              <PartHeading>职位详情</PartHeading>
              <p className="mt-9 text-12 text-ink-faint">{CLOSED}</p>
            </section>
          )}
        </div>
      )}
      {detail.state === "failed" && !isUnknown && <TryAgain logic={logic} />}
    </Page>
  );
});

/**
 * The parts get the logic and not its values, so that an observer among them tracks just what it
 * reads itself.
 */
interface PartProps {
  logic: PostDetailLogic;
}

/**
 * Reads only methods, nothing that changes, so it is no observer. They can be passed on bare
 * because the logic binds them with autoBind.
 */
const More = ({ logic }: PartProps) => (
  <CustomPopupMenu
    items={[
      {
        icon: "assets/images/out_boarder_cancel.svg",
        title: "不合适",
        // The title stays the same for a post that is already marked; the tap then withdraws the
        // mark without asking for a reason.
        onTap: () => void logic.showInappropriateDialog(),
      },
      { icon: "assets/images/report.svg", title: "举报", onTap: logic.toReportComplaint },
    ]}
  />
);

/** Stands over what the list knew, which stays to be read. */
const TryAgain = observer(({ logic: { detail } }: PartProps) => {
  // The page mounts this only while the load has failed, so a tap that starts another try also
  // takes the button away.
  const words = useFailure(detail.message, detail.load);
  // The wrapper is as wide as the page and would swallow taps on what lies under it. It lets them
  // through, and only the button takes them.
  return (
    <div className="pointer-events-none sticky bottom-12 flex justify-center">
      <button
        type="button"
        className="pointer-events-auto animate-rise rounded-full bg-black/70 px-18 py-9 text-13 text-white"
        onClick={() => void detail.load()}
      >
        {words}，点击重试
      </button>
    </div>
  );
});

/** Behind a closed post nobody waits to be asked: they may have left the company, or be gone. */
const Recruiter = observer(({ logic }: PartProps) => {
  const { post, detail } = logic;
  // Null for a post that isn't open as well as before the reply: in both cases no online dot and
  // no activity text are shown.
  const presence = post.status === PostStatus.OPEN ? detail.value : null;
  // A missing name proves nothing before the reply, since the page may have been opened with
  // little more than a number. After it, an empty name means a deleted account, and the row loses
  // its arrow and its tap.
  const isGone = detail.value !== null && !post.outName;
  return (
    <Row
      onTap={isGone ? undefined : logic.jumpRecruiterPostList}
      line="border-y-[0.5px] border-line"
      className="mt-20 py-14"
    >
      {VelmoraImage.userAvatar(post.avatar, {
        width: 38,
        height: 38,
        isOnline: presence?.online ?? false,
        onLineSize: 8,
        onLineRight: 3,
      })}
      <span className="min-w-0 flex-1 px-10">
        <span className="flex min-h-20 items-baseline gap-6">
          <span className="truncate text-14 font-semibold">{isGone ? "已注销用户" : post.outName}</span>
          <span className="shrink-0 text-11 text-ink-faint">{presence?.activation}</span>
        </span>
        <span className="mt-2 block min-h-17 truncate text-12 text-ink-soft">
          {joined(post.corporationName, post.outPost)}
        </span>
      </span>
      {!isGone && <Arrow />}
    </Row>
  );
});

/** Keeps its height while nobody knows the distance yet. */
const Distance = observer(({ logic: { addressDistance, detail } }: PartProps) => {
  // Tested by type, so a distance of 0 still counts as known.
  const isKnown = typeof addressDistance === "number";
  // The logic asks for the distance once the detail has loaded. After a failed load the value
  // could stay undefined and the line blank, so the invitation to enter an address is shown
  // instead.
  if (addressDistance === undefined && detail.state !== "failed") return <p className="mt-14 h-20" />;
  return (
    <p className="mt-14 flex h-20 items-center justify-between text-13 text-ink-soft">
      {isKnown ? `距我的位置${addressDistance}千米` : "设置家庭住址，通勤距离一目了然"}
      <button
        type="button"
        className="relative text-brand before:absolute before:-inset-12"
        onClick={() => void AppNavigator.toEditMyAddress()}
      >
        {isKnown ? "去修改" : "添加住址"}
      </button>
    </p>
  );
});

/**
 * The same words for everyone. It comes with the terms, so a closed post that is down to its
 * notice goes without it.
 */
const SafetyNote = () => (
  <section className="mt-20 border-t-[0.4px] border-line pt-20 text-14 text-ink-soft">
    <h3 className="flex items-center gap-9">
      <img src={asset("assets/images/safe_tips.png")} alt="" className="size-20" />
      职选安全提醒
    </h3>
    <p className="mt-15 text-ink-faint">
      求职过程中如遇到招聘方有收费，扣押证件的行为，请立即举报。岗位要求海外上班，请提高警惕，谨防诈骗。
    </p>
  </section>
);

const Actions = observer(({ logic }: PartProps) => {
  // collected already counts a tap whose answer is still out: the icon turns at once, and turns
  // back if saving fails. The button's title follows the order in goOn, where the mark comes
  // first: with inappropriate at 1 a tap withdraws it, whatever communicated says.
  const { collected, inappropriate, communicated } = logic;
  return (
    <BottomBar className="gap-34">
      <BarIcon title="分享" onTap={() => void logic.share.run()}>
        <VelmoraImage source="assets/images/share.svg" width={20} height={20} />
      </BarIcon>
      <BarIcon title="收藏" isPressed={collected !== 0} onTap={() => void logic.onTapCollect.run()}>
        <img
          src={asset(`assets/images/${collected === 0 ? "collection" : "collectioned"}.png`)}
          alt=""
          className="h-21 w-22"
        />
      </BarIcon>
      <VelmoraLongButton
        title={inappropriate === 1 ? "取消不感兴趣" : communicated === 1 ? "继续沟通" : "立即沟通"}
        fontSize={18}
        height={44}
        className="min-w-0 flex-1"
        onPressed={logic.goOn}
      />
    </BottomBar>
  );
});

export const PostDetailBinding = binding(PostDetailPage, PostDetailLogic);
