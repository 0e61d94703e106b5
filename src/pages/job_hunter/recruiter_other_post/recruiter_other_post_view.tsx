/*
 * Draws a recruiter's head and, on a panel below it, the list of their posts. The head comes from
 * the post that was handed in, so it is there before the list has loaded. The logic owns the list;
 * PagedListView turns each post into a PostRow, and a tap goes back to the logic with that same
 * post.
 */
import { observer } from "mobx-react-lite";
import { asset } from "@/assets";
import { DictionaryEnum, nameOf } from "@/common/dictionary_controller";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { PostInfoModel } from "@/model/post_info_model";
import { partsOf } from "@/texts/text_utils";
import { PagedListView } from "@/widgets/paged_list_view";
import { PostTag } from "@/widgets/posts/post_lines";
import { joined, salaryOf } from "@/widgets/posts/post_texts";
import { Row } from "@/widgets/row";
import { VelmoraAppBar } from "@/widgets/velmora_app_bar";
import { VelmoraImage } from "@/widgets/velmora_image";
import { RecruiterOtherPostLogic } from "./recruiter_other_post_logic";

export const RecruiterOtherPostPage = observer(() => {
  const logic = useLogic(RecruiterOtherPostLogic);
  // These describe the recruiter, not a listed post. A field that is null simply leaves its line
  // empty.
  const { avatar, outName, corporationName, outPost } = logic.postInfo;
  // The layers overlap: the picture is 192 high and the panel starts at 160, so the panel's
  // rounded corners have the picture behind them and not white.
  return (
    <div className="relative h-full bg-white">
      <img src={asset("assets/images/header_bg.png")} alt="" className="absolute top-0 h-192 w-full object-cover" />
      <VelmoraAppBar bgColor="transparent" backColor="white" />
      <div className="absolute top-100 right-24 left-24 flex items-center gap-10 text-white">
        {VelmoraImage.userAvatar(avatar, { width: 46, height: 46 })}
        <div className="min-w-0">
          <h1 className="truncate text-18 font-semibold">{outName}</h1>
          <p className="truncate text-12">{joined(corporationName, outPost)}</p>
        </div>
      </div>
      <section className="absolute inset-x-0 top-160 bottom-0 flex flex-col overflow-hidden rounded-t-18 bg-white">
        <h2 className="px-24 pt-24 pb-10 text-20 font-semibold">TA的职位</h2>
        <PagedListView list={logic.postList} className="px-24">
          {(post) => <PostRow post={post} onTap={() => logic.jumpPostDetail(post)} />}
        </PagedListView>
      </section>
    </div>
  );
});

/**
 * The tags may wrap, but their box is one line high and hides the rest, so a tag without room goes
 * to a hidden second line instead of being cut in the middle. Their place serves as key because
 * two tags can have the same text.
 */
const PostRow = observer(({ post, onTap }: { post: PostInfoModel; onTap: () => void }) => (
  <Row onTap={onTap} className="py-16">
    <span className="min-w-0 flex-1">
      <span className="flex items-center justify-between gap-12 text-15 font-semibold">
        <span className="truncate">{post.title}</span>
        <span className="shrink-0 text-brand">{salaryOf(post)}</span>
      </span>
      <span className="mt-10 flex h-20 flex-wrap gap-x-10 gap-y-5 overflow-hidden">
        {tagsOf(post).map((tag, at) => (
          <PostTag key={at}>{tag}</PostTag>
        ))}
      </span>
    </span>
  </Row>
));

/** The experience asked for and the post's own words, as many as a row has room for. */
const tagsOf = ({ experience, tag }: PostInfoModel) =>
  [nameOf(experience, DictionaryEnum.reEperience), ...partsOf(tag)].filter(Boolean).slice(0, 5);

/**
 * Stands below the page because binding takes it while the module loads; above that const it would
 * throw.
 */
export const RecruiterOtherPostBinding = binding(RecruiterOtherPostPage, RecruiterOtherPostLogic);
