import { makeAutoObservable } from "mobx";
import { observer } from "mobx-react-lite";
import { Latest } from "@/core/latest";
import { PostApi } from "@/net/apis/post_api";

/** Whether there are posts of a category that the user has not seen yet. A failure leaves what was known. */
export class NewPostStatusLogic {
  hasNew = false;
  private readonly latest = new Latest();

  constructor() {
    makeAutoObservable<this, "latest">(this, { latest: false });
  }

  async getNewStatus(postId: number, isPartTime: boolean) {
    const reply = await this.latest.of(() => PostApi.getLatestMark(postId, isPartTime)).catch(() => null);
    if (reply?.isSuccess) this.hasNew = reply.responseData ?? false;
  }
}

export const NewPostStatusComponent = observer(
  ({ logic }: { logic: NewPostStatusLogic }) =>
    logic.hasNew && <span data-late className="block size-4 rounded-full bg-white" role="img" aria-label="有新职位" />,
);
