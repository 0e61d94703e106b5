/*
 * Lists the chats of talents marked as unsuitable and lifts that mark. cancelNotFit leaves the
 * list alone: a row goes when an UpdateTalentEvent reports the mark as lifted, so it also goes
 * when that happened on another page.
 */
import { EventBusController, UpdateTalentEvent } from "@/common/event_model";
import type { Layer, Logic } from "@/core/layer";
import { type Conversation, ConversationList } from "@/pages/conversation/message/conversation_list";
import { inappropriateTalent } from "../../talents/talent_actions";

/** The chats with talents whom the recruiter found unsuitable. */
export class MessageNotFitLogic implements Logic {
  page!: Layer;
  readonly list = new ConversationList({ msgType: "notInterested" });
  private readonly inappropriate = inappropriateTalent({ saysDone: true });

  onInit() {
    this.page.whileOpen(
      EventBusController.eventBus.on(UpdateTalentEvent, ({ userId, change }) => {
        // An event may carry some other change, hence the check with "in". Both zeros are needed:
        // a mark lifted for a single post, say positionId 7, leaves the row where it is.
        const isSuitable = "inappropriate" in change && change.inappropriate === 0 && change.positionId === 0;
        // Returning null removes the row; returning the row itself keeps it as it was.
        if (isSuitable) this.list.rows.update((row) => (row.targetUserId === userId ? null : row));
      }),
    );
  }

  /** For every post. */
  cancelNotFit({ targetUserId }: Conversation) {
    // The first 0 stands for every post and the second for no mark, the same pair that the handler
    // in onInit waits for.
    return this.inappropriate.run(targetUserId ?? 0, 0, 0);
  }
}
