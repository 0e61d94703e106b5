/*
 * A page of samples that shows the widgets for posts side by side, all fed from one invented post
 * and variants of it. Cards come first, in the home feed, opened already, part-time and without
 * company; below them stand the parts of a post's page. Taps lead nowhere.
 */
import { PostInfoModel } from "@/model/post_info_model";
import { ComingPosts } from "./coming_posts";
import { NewPostStatusComponent, NewPostStatusLogic } from "./new_post_status";
import { PartTimeTerms, PostBasics, PostCompany, PostDescription } from "./post_sections";
import { RecruitmentItem } from "./recruitment_item";

export const title = "职位";

/**
 * The coordinates are there for the card with showDistance; as long as the user's location is
 * unknown, that card falls back on the city.
 */
const post = new PostInfoModel({
  type: 0,
  title: "医疗器械销售",
  lowestMoney: 8,
  maximumMoney: 12,
  monthMoney: 13,
  corporationName: "凌云大药房",
  financeStage: 2,
  scale: 3,
  experience: 3,
  tag: "驾照,客户维护,方案讲解",
  postDuty: "负责区域内医疗器械的销售与客户维护。",
  outName: "萧浩然",
  outPost: "招聘专员",
  avatar: "/storage/drawn/avatar/f12.svg",
  online: true,
  province: "河北省",
  city: "廊坊市",
  latitude: 39.9829,
  longitude: 117.0783,
});
/**
 * A redPacket of 1 brings out the envelope both on the card and in PostBasics; a later card sets
 * it back to 0.
 */
const partTime = post.with({ type: 1, lowestMoney: 30, maximumMoney: 45, settlementUnit: 1, redPacket: 1 });
/**
 * Sets the flag by hand, so the mark for new posts has something to show.
 */
const news = Object.assign(new NewPostStatusLogic(), { hasNew: true });
/**
 * Passing even this as onInappropriate makes the card draw its remove button, since it only checks
 * that a handler is there.
 */
const nothing = () => {};

export default () => (
  <div className="-mx-16 flex flex-col gap-14 bg-ground px-12 py-14">
    <RecruitmentItem post={post} isHome onTap={nothing} onInappropriate={nothing} />
    <RecruitmentItem
      post={post.with({ latest: false })}
      isHome
      showDistance
      onTap={nothing}
      onInappropriate={nothing}
    />
    <RecruitmentItem post={partTime} onTap={nothing} />
    <RecruitmentItem post={partTime.with({ redPacket: 0, maximumMoney: 0 })} showCompany={false} onTap={nothing} />
    <div className="relative -mx-12 h-150">
      <ComingPosts />
    </div>
    <p className="flex gap-4 bg-brand-gradient p-8 text-white">
      有新职位
      <NewPostStatusComponent logic={news} />
    </p>
    <div className="-mx-12 bg-white px-24">
      <PostBasics post={partTime} />
      <PartTimeTerms post={partTime} title="兼职说明" days="周六、周日" />
      <PostDescription post={partTime} />
      <PostCompany post={partTime} onTap={nothing} />
    </div>
  </div>
);
