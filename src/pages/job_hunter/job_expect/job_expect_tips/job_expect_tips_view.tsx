/*
 * Explains expectations in fixed text with a picture of the feed, and leads on to the page that
 * manages them. It keeps no state and has no logic class. The button replaces this page, so the
 * manager takes its place and does not open on top.
 */
import { navigator } from "@/core/navigator";
import { binding } from "@/core/navigator_hooks";
import { Page } from "@/widgets/page";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { FeedPicture } from "./feed_picture";

/** What a job expectation is and who sees it. */
export const JobExpectTips = () => (
  <Page title="求职期望说明" className="p-24">
    <h2 className="text-18 font-semibold">什么是求职期望</h2>
    <p className="mt-8 text-12">求职期望是你找工作的意向，会根据你的求职期望为你推荐职位</p>
    <FeedPicture className="mx-auto mt-22 mb-54 block h-378 w-269" />
    <h2 className="text-18 font-semibold">求职期望会被谁看见</h2>
    <p className="mt-8 mb-21 text-12 text-ink-soft">
      求职期望只会被对应的BOSS看见，若存在多个期望，则 BOSS 只会看到一个与之岗位匹配的期望
    </p>
    <VelmoraLongButton
      title="管理我的求职期望"
      onPressed={() => void navigator.replace("/jobhunter/job_expect/job_expect_manager")}
    />
  </Page>
);

export const JobExpectTipsBinding = binding(JobExpectTips);
