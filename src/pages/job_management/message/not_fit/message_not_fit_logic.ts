import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { CorrelationApi, InappropriateType } from "@/net/apis/correlation_api";
import { onceMore } from "@/net/once_more";
import { type Conversation, ConversationList } from "@/pages/job_hunter/conversation/message/conversation_list";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** The chats with talents whom the recruiter found unsuitable. */
export class MessageNotFitLogic {
  readonly list = new ConversationList({ msgType: "notInterested" });

  readonly cancelNotFit = new Task(
    async (ask, { id, targetUserId: jobUserId }: Conversation) => {
      const about = { jobUserId, positionId: 0 };
      await ask(granted(onceMore(() => CorrelationApi.savaInappropriate(0, InappropriateType.talent, about))));
      VelmoraToast.show("设置成功");
      this.list.rows.update((row) => (row.id === id ? null : row));
    },
    { busy: "" },
  );
}
