/*
 * Shows the executives as rows that can be swiped to delete or tapped to edit, with a footer for
 * adding one. The view holds no state: the rows come from the controller's list, and taps go back
 * to its methods, which then change the list or open the editor.
 */
import { CircleQuestionMark } from "lucide-react";
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { JMCompanySeniorModel } from "@/model/company_profile_model";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { ReviewStatus } from "@/shared/codes";
import { quote } from "@/shared/sentence";
import { Heading } from "@/widgets/heading";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { Row } from "@/widgets/row";
import { SwipeRow } from "@/widgets/swipe_row";
import { VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { uploadHint } from "../upload_hint";
import { JMEditCompanySeniorListController } from "./senior_list_logic";

export const JMEditCompanySeniorListView = observer(() => {
  // These can be taken out of the logic, as its methods are bound to it and the task is an arrow
  // function.
  const { seniorList, deleteSenior, lookSenior } = useLogic(JMEditCompanySeniorListController);
  const header = (
    <div className="px-24 pb-12">
      <Heading title="高管介绍" note="公司主要管理人员的介绍" />
    </div>
  );
  // The page itself doesn't scroll, so the list can scroll between the app bar and the footer.
  return (
    <Page scrolls={false} footer={<Footer />}>
      <PagedListView list={seniorList} header={header}>
        {(senior) => (
          <SwipeRow
            actions={[
              {
                title: "删除",
                question: `确定删除${quote(senior.bossName ?? "")}的介绍吗？`,
                // The whole row is handed over, as the task takes its id from it.
                onTap: () => void deleteSenior.run(senior),
              },
            ]}
            className="px-24"
          >
            <Senior senior={senior} onTap={() => void lookSenior(senior)} />
          </SwipeRow>
        )}
      </PagedListView>
    </Page>
  );
});

/**
 * The second line depends on the review: a refused executive shows the reason in the brand colour
 * in place of the introduction. One that waits keeps the introduction and gets a label at the end
 * of the row.
 */
const Senior = ({ senior, onTap }: { senior: JMCompanySeniorModel; onTap: () => void }) => (
  <Row onTap={onTap} className="h-84 gap-12">
    {VelmoraImage.userAvatar(senior.avatar, { width: 48, height: 48 })}
    <span className="min-w-0 flex-1">
      <span className="block truncate text-16">
        {senior.bossName}
        <span className="ml-8 text-ink-faint">{senior.post}</span>
      </span>
      <span
        className={`mt-4 block truncate text-13 ${senior.status === ReviewStatus.refused ? "text-brand" : "text-ink-faint"}`}
      >
        {senior.status === ReviewStatus.refused ? `审核失败：${senior.reason}` : senior.introduction}
      </span>
    </span>
    {senior.status === ReviewStatus.waits && <span className="shrink-0 text-14 text-brand">审核中</span>}
  </Row>
);

/**
 * Adding opens the editor without an executive, which is how the editor knows that it isn't
 * mending one.
 */
const Footer = () => (
  <div className="px-24 pb-16 shadow-[0_-2px_10px_rgb(0_0_0/0.05)]">
    <button
      type="button"
      className="flex h-40 items-center gap-4 text-13 text-ink-faint"
      onClick={() => void uploadHint("高管图片")}
    >
      上传注意事项
      <CircleQuestionMark className="size-14" strokeWidth={1.8} />
    </button>
    <VelmoraLongButton title="+添加高管" onPressed={() => void RecruiterNavigator.toEditCompanySeniorPage()} />
  </div>
);

export const JMEditCompanySeniorListBinding = binding(JMEditCompanySeniorListView, JMEditCompanySeniorListController);
