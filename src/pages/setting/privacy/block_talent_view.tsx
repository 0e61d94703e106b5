/*
 * Lists the blocked talents under a short explanation, each with a button that lifts the block.
 * The button passes its whole row to unBlock, which asks, sends and then takes the row out of
 * talents; the list redraws from that.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { Row } from "@/widgets/row";
import { VelmoraImage } from "@/widgets/velmora_image";
import { BlockTalentLogic } from "./block_talent_logic";

/**
 * The page itself doesn't scroll, since the list does, and the explanation is the list's header so
 * that it belongs to the same scrolling content.
 */
export const BlockTalentPage = observer(() => {
  // unBlock is one task shared by the rows, so the talent must come with each run.
  const { talents, unBlock } = useLogic(BlockTalentLogic);
  return (
    <Page title="拉黑人才" isGrey scrolls={false}>
      <PagedListView
        list={talents}
        isLive
        header={
          <header className="px-24 pt-8">
            <p className="text-12 leading-18 text-ink-soft">
              对于已拉黑的人才，你将不会收到对方发过来的消息，如想解除，可在下方进行操作
            </p>
            <h2 className="mt-20 mb-10 text-14 text-ink-soft">已拉黑的人才</h2>
          </header>
        }
      >
        {(talent) => (
          <Row className="h-68 gap-12 bg-white px-24">
            {VelmoraImage.userAvatar(talent.jobSeekerAvatar, { width: 44, height: 44 })}
            <span className="min-w-0 flex-1 truncate text-15">{talent.jobSeekerName}</span>
            <button
              type="button"
              aria-label={`解除拉黑${talent.jobSeekerName ?? ""}`}
              className="relative h-26 shrink-0 rounded-26 border border-brand px-14 text-12 text-brand before:absolute before:-inset-10"
              onClick={() => unBlock.run(talent)}
            >
              解除
            </button>
          </Row>
        )}
      </PagedListView>
    </Page>
  );
});

export const BlockTalentBinding = binding(BlockTalentPage, BlockTalentLogic);
