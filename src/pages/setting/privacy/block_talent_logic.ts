/*
 * Loads the recruiter's blocked talents and lifts a block after the user has confirmed it. The row
 * goes only once the message service has agreed, and without loading the list again.
 */
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { PagedList } from "@/core/paged_list";
import { Task } from "@/core/task";
import type { BlockTalentResultModel } from "@/model/interview/recruiter_interview_manage_model";
import { granted } from "@/net/api_response";
import { BlockTalentApi } from "@/net/apis/interview_api";
import { MessageApi } from "@/net/apis/message_api";
import { userId } from "@/net/apis/user_api";
import { wholeList } from "@/net/list_reply";
import { quote } from "@/shared/sentence";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** The talents whose messages the recruiter does not take. */
export class BlockTalentLogic {
  /**
   * blockId tells the rows apart, and unBlock finds the row to drop by it.
   */
  readonly talents = new PagedList<BlockTalentResultModel>(
    () => wholeList(BlockTalentApi.getBlockTalentList(userId() ?? 0)),
    ({ blockId }) => blockId,
  );

  readonly unBlock = new Task(async (ask, talent: BlockTalentResultModel) => {
    const { jobSeekerName, hxUserId, blockId } = talent;
    const content = `解除拉黑后, 将正常接收${quote(jobSeekerName ?? "")}发来的消息是否解除拉黑?`;
    const title = "确认解除拉黑?";
    if (!(await ask(VelmoraDialog.showAlert({ title, content, okText: "确认", cancelText: "取消" })))) return;
    const own = find(ProfileController).userInfo?.hxUname;
    // Both names at the message service are needed for the call; if either is missing, the run
    // ends here and the row stays.
    if (!own || !hxUserId) return VelmoraToast.show("暂时无法解除拉黑");
    await ask(VelmoraLoading.during(granted(MessageApi.setChatBlock(own, hxUserId, "unblock"))));
    VelmoraToast.show("解除拉黑成功");
    // null drops a row: with blockIds 7 and 9, unblocking 7 keeps 9 as it was. A refusal throws in
    // granted above, so this is not reached.
    this.talents.update((other) => (other.blockId === blockId ? null : other));
  });
}
