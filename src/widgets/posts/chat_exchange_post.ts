/*
 * Loads the posts and lets the user choose one, with the post of `currentId` marked as current.
 * With no posts it shows a toast instead of an empty sheet and gives null.
 */
import type { ListByUserIdSort } from "@/model/recruit_talent/list_by_user_id_sort";
import { granted } from "@/net/api_response";
import { PostApi } from "@/net/apis/post_api";
import { chooseRow } from "../sheets/row_sheet";
import { VelmoraToast } from "../velmora_toast";

/** One of the recruiter's posts, for a chat or an interview. */
export const ChatExchangePostBottomView = {
  async show(currentId: number | null): Promise<ListByUserIdSort | null> {
    const posts = await granted(PostApi.getListByUserIdSort());
    if (posts.length > 0) {
      // With a `currentId` of null, no post that has an id is marked.
      const isCurrent = ({ id }: ListByUserIdSort) => id === currentId;
      return chooseRow({ title: "选择沟通职位", rows: posts, isCurrent, text: ({ postName }) => postName });
    }
    VelmoraToast.show("暂无数据");
    return null;
  },
};
