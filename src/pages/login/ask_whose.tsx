import { anyText } from "@/core/record";
import type { Body } from "@/net/http_utils";
import { VelmoraDialog } from "@/widgets/velmora_dialog";

/**
 * Carriers give numbers out anew. Where the account of one may be a former owner's, the reply asks whose it is, and names it by a letter
 * and a month. It is about the number's owner, as children sign in for their parents. Gives the answer; undefined when nothing is asked,
 * null when the user leaves.
 */
export async function askWhose(reply: unknown): Promise<0 | 1 | null | undefined> {
  const { asked } = Object(reply) as Body;
  if (!asked) return undefined;
  const { initial, month } = asked as Body;
  const isMine = await VelmoraDialog.showAlert({
    title: "这是机主的账号吗？",
    contentWidget: (
      <>
        <p>{initial ? `姓名以“${anyText.read(initial)}”开头` : "未填写姓名"}</p>
        <p>最近使用：{anyText.read(month)}</p>
      </>
    ),
    okText: "是机主的",
    okColor: "var(--color-ink)",
    cancelText: "不是机主的",
  });
  if (isMine === null || isMine) return isMine && 1;
  const begins = await VelmoraDialog.showAlert({
    title: "新建账号？",
    content: "原账号将不再使用该手机号。如果它是机主的，只能联系客服找回。",
    okText: "新建账号",
  });
  return begins ? 0 : null;
}
