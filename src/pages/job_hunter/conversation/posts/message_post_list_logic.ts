import { navigator } from "@/core/navigator";
import { PagedList, type PageReply } from "@/core/paged_list";
import { Task } from "@/core/task";
import type { PostInfoModel } from "@/model/post_info_model";
import { granted } from "@/net/api_response";
import { CorrelationApi, type InappropriateType } from "@/net/apis/correlation_api";
import { AppNavigator } from "@/routes/app_navigator";
import { VelmoraBottomSheet } from "@/widgets/sheets/velmora_bottom_sheet";
import { MessageLogic } from "../message/message_logic";

/** Posts in the job seeker's message tab; each can be opened, and waved away for a reason. */
export class MessagePostListLogic {
  readonly posts: PagedList<PostInfoModel>;

  constructor(
    load: (page: number) => Promise<PageReply<PostInfoModel>>,
    /** What is waved away: the post, or its recruiter. */
    private readonly type: InappropriateType,
  ) {
    this.posts = new PagedList<PostInfoModel>(load, ({ id }) => id);
  }

  toPostDetail = (post: PostInfoModel) => void AppNavigator.toPostDetail(post);

  showInappropriateDialog = async (post: PostInfoModel) => {
    const reason = await VelmoraBottomSheet.showInAppropriate(post.postName ?? "");
    if (reason) await this.setInappropriate.run(post, reason);
  };

  private readonly setInappropriate = new Task(
    async (ask, { id: positionId, belonger: recruiterUserId }: PostInfoModel, reason: string) => {
      const about = { positionId, recruiterUserId, reason };
      await ask(granted(CorrelationApi.savaInappropriate(1, this.type, about)));
      this.posts.update((post) => (post.id === positionId ? null : post));
      navigator.peek(MessageLogic)?.onUncovered(); // the chat with that recruiter stands aside now
    },
    { busy: "" },
  );
}
