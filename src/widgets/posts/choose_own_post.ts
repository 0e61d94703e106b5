import { DictionaryEnum, nameOf } from "@/common/dictionary_controller";
import { ListByUserIdSort } from "@/model/recruit_talent/list_by_user_id_sort";
import { PostApi } from "@/net/apis/post_api";
import { MoneyType } from "@/shared/codes";
import { chooseAskedRow } from "../sheets/row_sheet";
import { VelmoraToast } from "../velmora_toast";

interface Pay {
  type: number | null;
  salaryType: number | null;
  salary: string | null;
  settlementUnit?: string | null;
}

/** The pay in the lists of a recruiter's own posts: thousands a month, or yuan for each unit of a part-time post. */
export function ownPostPay({ type, salaryType, salary, settlementUnit }: Pay): string {
  if (salaryType === null) return "";
  if (salaryType !== MoneyType.range || !salary) return "面议";
  return type ? salary + nameOf(Number(settlementUnit ?? 0), DictionaryEnum.settlementUnit) : `${salary}K`;
}

/** Chosen where a list is not sifted by a post. */
export const allPosts = new ListByUserIdSort({ postName: "全部职位" });

const chooseOwnPost = (
  title: string,
  currentId: number | null,
  text: (post: ListByUserIdSort) => string,
  { userId, ...options }: { ifNone?: string; first?: ListByUserIdSort; userId?: number; isConfirmed?: boolean } = {},
) =>
  chooseAskedRow(PostApi.getListByUserIdSort(userId), {
    title,
    isCurrent: ({ id }) => id === currentId,
    text,
    showCancelIcon: true,
    ...options,
  });

const nameAndPay = (post: ListByUserIdSort) => `${post.postName ?? ""} ${ownPostPay(post)}`;

/** One of the recruiter's open posts. An administrator may name the colleague whose they are, or 0 for the whole company's. */
export const PostListBottomSheet = {
  show: (currentId: number | null, userId?: number) => chooseOwnPost("选择职位", currentId, nameAndPay, { userId }),
  /** Another one to sift by, or all again. */
  async filter(currentId: number | null, userId?: number): Promise<ListByUserIdSort | null> {
    const post = await chooseOwnPost("职位筛选", currentId, nameAndPay, { first: allPosts, userId });
    if (post) VelmoraToast.show(post.postName);
    return post?.id === currentId ? null : post;
  },
};

/** The same for a chat or an interview, which the other side hears of: it is confirmed. */
export const ChatExchangePostBottomView = {
  show: (currentId: number | null, ifNone?: string) =>
    chooseOwnPost("选择沟通职位", currentId, ({ postName }) => postName ?? "", { ifNone, isConfirmed: true }),
};
