import { when } from "mobx";
import { drafts, type OnItsWay } from "@/controller/drafts";
import { navigator } from "@/core/navigator";
import { PostInfoModel } from "@/model/post_info_model";
import { AppNavigator } from "@/routes/app_navigator";
import { quote } from "@/shared/sentence";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { openListed } from "./open_news";

let isTelling = false;

const inWords = ({ text, file }: OnItsWay) =>
  text ? quote(text, 20) : file ? (file.msgType === "img" ? "一张图片" : "一段语音") : "一次沟通";

/** What nobody has sent for a day waits in its chat, which no list may know yet: its owner is told of each, and led there. */
export async function tellUnsent(late: readonly OnItsWay[]) {
  if (isTelling) return;
  isTelling = true;
  const chats = new Map(late.map((one) => [Number(one.address.targetUserIds[0]), one]));
  for (const [userId, one] of chats) {
    await when(() => navigator.layers.length === 1 && navigator.top?.name === "/jobhunter/home");
    if (drafts.left(userId).length === 0) continue; // seen to meanwhile
    const content = `${inWords(one)}超过一天未发出，对方没有收到`;
    const goes = await VelmoraDialog.showAlert({ title: "有消息未发出", content, okText: "查看", cancelText: "稍后" });
    if (!goes) break;
    await open(userId, one);
  }
  isTelling = false;
}

/** Where they had never talked, the way to a chat begins at its post: there the app greets anew, and what they had typed stands ready. */
async function open(userId: number, { address: { publishPostId: id } }: OnItsWay) {
  const isOpen = await openListed(({ targetUserId }) => targetUserId === userId);
  if (isOpen || !id) return;
  for (const one of drafts.left(userId)) drafts.end(one, one.isFirst === true);
  void AppNavigator.toPostDetail(new PostInfoModel({ id }));
}
