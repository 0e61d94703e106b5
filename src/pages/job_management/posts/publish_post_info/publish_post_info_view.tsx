/*
 * Draws a post's page from its logic: notes on its review, its facts, and a footer with the
 * actions. While the detail loads, LoadedView has the head made from the list's row to show;
 * afterwards the detail's own parts are drawn. Description, company, address and figures appear
 * for an open post only. The parts are observers of their own and read what they need from the
 * logic they are handed.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { PostDetailModel } from "@/model/post_detail_model";
import type { PostInfoModel } from "@/model/post_info_model";
import { PostStatus } from "@/shared/codes";
import { BottomBar } from "@/widgets/bottom_bar";
import { PartHeading } from "@/widgets/heading";
import { HelpBubble } from "@/widgets/help_bubble";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { PlacePreview } from "@/widgets/places/place_preview";
import { ownPostPay } from "@/widgets/posts/choose_own_post";
import { PartTimeTerms, PostBasics, PostCompany, PostDescription, PostHead } from "@/widgets/posts/post_sections";
import { dayNamesOf } from "@/widgets/posts/post_texts";
import { ReviewNote } from "@/widgets/review_note";
import { VelmoraLongButton, whiteLook } from "@/widgets/velmora_long_button";
import { ExposureButton } from "../exposure_button";
import { PublishPostInfoLogic } from "./publish_post_info_logic";

/**
 * The notes keep an order of rank: a post in review hides the note on an amendment, and so does a
 * reason for refusal. An amended post with a refusal therefore shows just the refusal, worded by
 * the status: a post that failed its review reads 未通过审核, while another keeps its content and only
 * the change was turned down. What the pattern doesn't name is gathered in `figures` and goes on
 * to the open post's part.
 */
export const PublishPostInfoPage = observer(() => {
  const logic = useLogic(PublishPostInfoLogic);
  return (
    <Page title="职位详情" appBar={{ actions: <ExposureButton /> }} footer={<Actions logic={logic} />}>
      <div className="flex min-h-full flex-col px-24 pb-24">
        <LoadedView of={logic.detail} known={<Known logic={logic} />} isLive>
          {({ publishPostParam: post, amended, isInReview, isPaused, refusedFor, lacksCoins, ...figures }) =>
            post && (
              <>
                {isInReview && <ReviewNote isRefused={false}>职位正在审核中，通过后自动开放，届时将通知您</ReviewNote>}
                {amended && !isInReview && !refusedFor && (
                  <ReviewNote isRefused={false}>修改正在审核中，通过后将通知您</ReviewNote>
                )}
                {isPaused && (
                  <ReviewNote isRefused={false}>
                    {logic.isOwn
                      ? "您超过60天未上线，职位已暂停招聘"
                      : "发布人超过60天未上线，职位已暂停招聘。打开后，求职者的消息仍由发布人接收"}
                  </ReviewNote>
                )}
                {refusedFor && (
                  <ReviewNote isRefused>
                    {post.status === PostStatus.REVIE_FAILD ? "未通过审核：" : "修改未通过审核，职位内容不变。原因："}
                    {refusedFor}
                  </ReviewNote>
                )}
                <PostBasics post={post} />
                {lacksCoins && (
                  <p className="mt-8 text-12 leading-18 text-ink-soft">岚豆余额不足，充值后求职者才能看到该红包</p>
                )}
                {post.status === PostStatus.OPEN && <OpenPost logic={logic} post={post} figures={figures} />}
              </>
            )
          }
        </LoadedView>
      </div>
    </Page>
  );
});

/**
 * What the parts share: they get the logic itself, not values read from it, so a change redraws
 * the part that reads it.
 */
interface PartProps {
  logic: PublishPostInfoLogic;
}

/** What its row in the list has told. */
const Known = observer(({ logic: { row } }: PartProps) => (
  <PostHead
    title={row.postName}
    pay={row.status === PostStatus.CLOSED ? "停止招聘" : ownPostPay(row)}
    place={row.city}
    experience={row.experience}
    education={row.background}
  />
));

/**
 * Names the three counts that are used, though the rest object handed over may carry more fields
 * of the detail.
 */
type Figures = Pick<PostDetailModel, "interactCount" | "lookCount" | "interestedCount">;

/**
 * Everything here needs the loaded post, so it is drawn from the detail and not from the row. The
 * terms of part-time work come first and are left out for other posts. Missing work days are
 * passed on as "0", so dayNamesOf gets a text in any case. The address falls back to an empty text
 * in the same way.
 */
const OpenPost = observer(({ logic, post, figures }: PartProps & { post: PostInfoModel; figures: Figures }) => (
  <>
    {post.isPartTime && <PartTimeTerms post={post} title="兼职详情" days={dayNamesOf(post.workDays || "0")} />}
    <div className="mt-20 border-t-[0.5px] border-line">
      <PostDescription post={post} />
    </div>
    <div className="mt-20 border-t-[0.5px] border-line pt-20">
      <PartHeading>所属公司</PartHeading>
      <PostCompany
        post={post}
        onTap={logic.jumpCompanyDetail}
        line="border-b-[0.5px] border-line"
        className="mb-20 pt-14 pb-20"
      />
    </div>
    <PartHeading>工作地址</PartHeading>
    <PlacePreview
      place={post}
      address={post.postAddress ?? ""}
      onTap={logic.jumpCompanyMap}
      className="mt-12 h-159 shrink-0 rounded-8"
    />
    <FiguresPart {...figures} />
  </>
));

/**
 * Takes the counts as plain values, so it needs no observer; OpenPost draws it again when they
 * change.
 */
const FiguresPart = ({ interactCount, lookCount, interestedCount }: Figures) => {
  // The order here is the order of the three columns, and the titles serve as keys, so they must
  // differ.
  const figures = [
    { title: "沟通过", count: interactCount },
    { title: "查看过", count: lookCount },
    { title: "感兴趣", count: interestedCount },
  ];
  // In the markup the term comes before its number, as a description list wants it;
  // flex-col-reverse puts the number on top for the eye. A count that is null shows as 0.
  return (
    <section className="mt-24">
      <div className="flex items-center gap-6">
        <PartHeading>职位招聘数据</PartHeading>
        <HelpBubble label="职位招聘数据说明">
          沟通过：就该职位沟通过的人才
          <br />
          查看过：打开过该职位的人才
          <br />
          感兴趣：收藏了该职位的人才
        </HelpBubble>
      </div>
      <dl className="mt-16 grid grid-cols-3 text-center">
        {figures.map(({ title, count }) => (
          <div key={title} className="flex flex-col-reverse">
            <dt className="text-12 text-ink-soft">{title}</dt>
            <dd className="text-20 font-semibold tabular-nums">{count ?? 0}</dd>
          </div>
        ))}
      </dl>
    </section>
  );
};

/**
 * The edit button is there in any state, while the second needs a post that is open or closed. A
 * post refused by the reviewers can thus be edited but not opened from here.
 */
const Actions = observer(({ logic }: PartProps) => {
  // This status falls back to the list's row, so the right button can show before the detail has
  // loaded.
  const { status } = logic;
  // Picks the title only; closePost reads the status again when it runs and decides by itself
  // which way to go.
  const isOpen = status === PostStatus.OPEN;
  return (
    <BottomBar className="gap-12">
      <VelmoraLongButton
        title="编辑"
        fontSize={18}
        radius={8}
        {...whiteLook}
        border="1px solid #DDDDDD"
        className="max-w-110"
        onPressed={logic.toEditPost.run}
      />
      {(isOpen || status === PostStatus.CLOSED) && (
        <VelmoraLongButton
          title={isOpen ? "关闭职位" : "打开职位"}
          fontSize={18}
          radius={8}
          className="min-w-0 flex-1"
          onPressed={() => void logic.closePost.run()}
        />
      )}
    </BottomBar>
  );
});

/**
 * Made with the binding of navigator_hooks; the binding file beside it exports the same name, made
 * with the one from core/layer.
 */
export const PublishPostInfoBinding = binding(PublishPostInfoPage, PublishPostInfoLogic);
