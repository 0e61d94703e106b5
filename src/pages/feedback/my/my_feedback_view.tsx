/*
 * Lists the feedback that the user has sent, each entry as a card with its text, its pictures and
 * the official answer if there is one. The rows come from the opinionList of MyFeedbackLogic; an
 * empty list shows an invitation that leads to the form. When the form closes after sending, the
 * logic refreshes the list, and the new entry appears without any work on this page.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { OpinionResult } from "@/model/opinion_model";
import { AppNavigator } from "@/routes/app_navigator";
import { feedbackType } from "@/shared/feedback_types";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { partsOf } from "@/texts/text_utils";
import { FoldedText } from "@/widgets/folded_text";
import { NoDataWidget } from "@/widgets/no_data_widget";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { PhotoTile } from "@/widgets/photos/photo_tile";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { MyFeedbackLogic } from "./my_feedback_logic";

export const MyFeedbackPage = observer(() => {
  const { opinionList } = useLogic(MyFeedbackLogic);
  return (
    <Page title="我的反馈" isGrey scrolls={false}>
      <PagedListView list={opinionList} emptyWidget={<Invitation />} className="px-12">
        {(opinion) => <Opinion opinion={opinion} />}
      </PagedListView>
    </Page>
  );
});

const Invitation = () => (
  <div className="pt-100">
    <NoDataWidget title="留下您宝贵的反馈" subtitle="我们会尽快优化提升">
      <VelmoraLongButton title="提交反馈" className="mt-20 max-w-200" onPressed={AppNavigator.toFeedback} />
    </NoDataWidget>
  </div>
);

const Opinion = ({ opinion }: { opinion: OpinionResult }) => {
  // The row of tiles and the viewer share this one list, so the index of a tile is valid in both:
  // a tap on the third picture passes 2, while its label says 图片3. The index is the key as well,
  // because the same address may occur twice. A type that feedbackType doesn't know leaves the
  // name blank and doesn't break the card.
  const photos = partsOf(opinion.pictureUrl);
  return (
    <article className="mt-12 rounded-12 bg-white p-16 text-14">
      <Heading time={opinion.createTime}>反馈类型: {feedbackType(opinion.type)?.name}</Heading>
      <p className="mt-12">反馈内容</p>
      <Words text={opinion.opinionText} />
      {photos.length > 0 && (
        <div className="mt-12 flex gap-8 scrolls-x">
          {photos.map((url, index) => (
            <button
              key={index}
              type="button"
              aria-label={`图片${index + 1}`}
              className="shrink-0"
              onClick={() => AppNavigator.toPictureViewer(photos, index)}
            >
              <PhotoTile address={url} />
            </button>
          ))}
        </div>
      )}
      {opinion.response && (
        <div className="mt-16">
          <Heading time={opinion.responseTime}>
            <span className="text-[#037AFF]">官方回复</span>
          </Heading>
          <Words text={opinion.response} />
        </div>
      )}
    </article>
  );
};

/**
 * Serves the opinion and its answer alike. The time may be null and is handed on as it is, so the
 * formatting has to cope with that.
 */
const Heading = ({ time, children }: { time: string | null; children: ReactNode }) => (
  <div className="flex items-center justify-between">
    <span>{children}</span>
    <time className="text-12 text-ink-soft">{DateTimeUtils.getYYYYMMDDHHmm(time)}</time>
  </div>
);

/**
 * A missing text becomes an empty one, so the frame is drawn even then. Longer texts are folded at
 * five lines.
 */
const Words = ({ text }: { text: string | null }) => (
  <div className="mt-8 rounded-4 border-[0.5px] border-[#979797]/34 px-12 py-10 text-ink-soft">
    <FoldedText text={text ?? ""} lines={5} />
  </div>
);

export const MyFeedbackBinding = binding(MyFeedbackPage, MyFeedbackLogic);
