/*
 * Draws the recruiter's talents tab: post titles and filters in a header, a strip of notices, and
 * one page of talents for each post. The parts take no props but fetch the same NavTalentLogic,
 * and each is an observer that redraws for what it reads itself. Titles and pages both come from
 * feeds, so a title and its page share one position. Choosing either writes logic.index, whose
 * setter decides whether that feed has to be asked again.
 */
import { ListOrdered, Plus, X } from "lucide-react";
import { observer } from "mobx-react-lite";
import { S } from "@/common/l10n";
import { StorageManager } from "@/common/storage";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { Drawing } from "@/widgets/drawing";
import { IconButton } from "@/widgets/icon_button";
import { LoadedView } from "@/widgets/loaded_view";
import { Marquee } from "@/widgets/marquee";
import { ListNotice } from "@/widgets/no_data_widget";
import { SystemColor, SystemStateBar } from "@/widgets/system_state_bar";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { ComingTalents } from "@/widgets/talents/coming_talents";
import { TalentList } from "../talents/talent_list";
import { NavTalentLogic } from "./nav_talent_logic";

/** The recruiter's first tab. */
export const NavTalentPage = observer(() => {
  const logic = useLogic(NavTalentLogic);
  // The outer Tabs has to enclose both the title row in Posts and the pages in Talents, because
  // neither is given an index of its own. The setter passes each change to logic.index.
  return (
    <SystemStateBar color={SystemColor.white}>
      <div className="flex h-full flex-col bg-ground">
        <Tabs index={logic.index} onChanged={setter(logic, "index")}>
          <header className="relative isolate flex min-h-140 shrink-0 flex-col justify-end px-16 pt-[env(safe-area-inset-top,0px)] pb-10 text-white">
            <Drawing source="assets/images/home_header_bg.png" className="absolute inset-0 -z-1" />
            <Posts />
            <Sifting />
          </header>
          <Notices />
          <div className="relative flex min-h-0 flex-1 flex-col">
            <Talents />
          </div>
        </Tabs>
      </div>
    </SystemStateBar>
  );
});

const Posts = observer(() => {
  // sortPosts can be taken off the logic as a bare function because the logic binds its methods.
  // The same holds for the methods picked out in the parts below.
  const { feeds, sortPosts } = useLogic(NavTalentLogic);
  return (
    <div className="flex h-44 shrink-0 items-center">
      <TabRow
        titles={feeds.map(({ post }) => `${post.postName ?? ""}${post.isPartTime ? "(兼职)" : ""}`)}
        look="heading"
        className="-ml-10 min-w-0 flex-1 mask-r-from-94% pr-10"
      />
      <IconButton label="职位排序" className="-mr-4" onTap={sortPosts}>
        <ListOrdered className="size-20" strokeWidth={1.8} />
      </IconButton>
      <IconButton label="岗位管理" className="-mr-10" onTap={RecruiterNavigator.toTalentPublishPostList}>
        <Plus className="size-22" strokeWidth={1.8} />
      </IconButton>
    </div>
  );
});

/**
 * The before layer makes the low chip easier to hit by reaching above and below it. Clipping works
 * sideways only: it is needed for the ellipsis, while clipping in both directions would cut that
 * extra tap area off.
 */
const CHIP =
  "relative h-24 max-w-120 overflow-x-clip text-ellipsis whitespace-nowrap rounded-24 bg-[#FFE9E9] px-12 text-12 text-brand before:absolute before:inset-x-0 before:-inset-y-10";

const Sifting = observer(() => {
  const { posts, current, showFilter, jumpToCityList } = useLogic(NavTalentLogic);
  // The last selected area gives the chip its name. With no area the name is undefined and the
  // chip is left out.
  const city = find(ProfileController).homeSelectArea.at(-1)?.name;
  // Without a current post the row turns invisible instead of being removed, so the header keeps
  // its height. It stays visible while the posts load. The inner Tabs is separate from the one
  // around the page: its index 1 means the latest talents first, 0 the usual order, and a tap does
  // nothing when there is no feed.
  return (
    <div
      className={`mt-4 flex h-36 shrink-0 items-center gap-8 ${current || posts.state === "loading" ? "" : "invisible"}`}
    >
      <Tabs index={current?.wishes.latest ? 1 : 0} onChanged={(index) => current?.ask({ latest: index === 1 })}>
        <TabRow titles={["全部", "最新"]} look="white" fontSize={13} className="mr-auto -ml-12" />
      </Tabs>
      {city && (
        <button type="button" className={CHIP} onClick={jumpToCityList}>
          {city}
        </button>
      )}
      <button type="button" className={CHIP} aria-pressed={current?.isSifted} onClick={showFilter}>
        {current?.filterTitle ?? S.current.filter}
      </button>
    </div>
  );
});

const Notices = observer(() => {
  const { noticeText, closeMarqueeView } = useLogic(NavTalentLogic);
  // An empty text has two cases. While notices are still wanted, they are loading or there are
  // none, and nothing is drawn. After closing, the flag is false too, and the strip stays in place
  // but hidden. closeMarqueeView changes text and flag in one action, so the redraw already sees
  // both.
  if (!noticeText && StorageManager.isShowNoticeViolation()) return null;
  return (
    <div
      hidden={!noticeText}
      data-back-at-start
      className="flex h-30 shrink-0 items-center bg-[#FFFFEF] pl-16 text-12 text-ink-soft"
    >
      <button
        type="button"
        className="flex h-full min-w-0 flex-1 items-center"
        onClick={() => RecruiterNavigator.toTalentNoticeViolation()}
      >
        <Marquee>
          <span className="whitespace-pre">{noticeText}</span>
        </Marquee>
      </button>
      <IconButton label="关闭" className="-my-7" onTap={closeMarqueeView}>
        <X className="size-14 text-ink-faint" />
      </IconButton>
    </div>
  );
});

const Talents = observer(() => {
  const { posts, feeds, sift } = useLogic(NavTalentLogic);
  // The key is the post's id, so a list keeps its own state when the posts change places. Clearing
  // calls sift() through an arrow without arguments, so nothing that the list passes can be taken
  // for a filter. The empty filter then holds for every post.
  return (
    <LoadedView of={posts} waiting={<ComingTalents />}>
      {() =>
        feeds.length > 0 ? (
          <TabPages swipes>
            {feeds.map((feed) => (
              <TalentList key={feed.post.id} of={feed} onClearFilter={() => sift()} />
            ))}
          </TabPages>
        ) : (
          <NoPosts />
        )
      }
    </LoadedView>
  );
});

/**
 * Drawn only when the posts have loaded and none is open, which is also when the logic starts
 * hasPaused. Its answer picks the text: paused posts lead to the list of posts, otherwise the
 * button leads to publishing one.
 */
const NoPosts = observer(() => {
  const { hasPaused, publish } = useLogic(NavTalentLogic);
  return (
    <LoadedView of={hasPaused} waiting={<ComingTalents />}>
      {(isAny) =>
        isAny ? (
          <ListNotice
            title="您超过60天未上线，职位已暂停招聘"
            button="查看职位"
            onTap={RecruiterNavigator.toTalentPublishPostList}
          />
        ) : (
          <ListNotice title="发布职位后，为您推荐合适的人才" button="发布职位" onTap={publish} />
        )
      }
    </LoadedView>
  );
});

export const NavTalentBinding = binding(NavTalentPage, NavTalentLogic);
