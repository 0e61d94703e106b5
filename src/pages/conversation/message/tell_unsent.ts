import { when } from "mobx";
import { RoleType } from "@/common/role_type";
import { drafts, type OnItsWay } from "@/controller/drafts";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { PostInfoModel } from "@/model/post_info_model";
import { AppNavigator } from "@/routes/app_navigator";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { quote } from "@/shared/sentence";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { openListed } from "./open_news";

let isTelling = false;

const inWords = ({ text, file }: OnItsWay) =>
  text ? quote(text, 20) : file ? (file.msgType === "img" ? "一张图片" : "一段语音") : "一次沟通";

const receiverOf = ({ address }: OnItsWay) => Number(address.targetUserIds[0]);

/** What nobody has sent for a day waits in its chat, which no list may know yet: its owner is told of each, and led there. */
export async function tellUnsent(late: readonly OnItsWay[]) {
  if (isTelling) return;
  isTelling = true;
  for (const userId of new Set(late.map(receiverOf))) {
    const said = late.filter((one) => receiverOf(one) === userId);
    const one = said.at(-1)!;
    await when(() => navigator.layers.length === 1 && navigator.top?.name === "/jobhunter/home");
    if (drafts.left(userId).length === 0) continue; // seen to meanwhile
    const all = inWords(one) + (said.length > 1 ? `等${said.length}条消息` : "");
    const content = `${all}超过一天未发出，对方可能没有收到`; // an answer may have got lost
    const goes = await VelmoraDialog.showAlert({ title: "有消息未发出", content, okText: "查看", cancelText: "稍后" });
    if (!goes) break;
    await open(userId, one);
  }
  isTelling = false;
}

/**
 * Where they had never talked, the way to a chat begins at its post, or at the talent: there the app greets anew, and what they had typed
 * stands ready.
 */
async function open(userId: number, { address: { publishPostId: id, resumeId } }: OnItsWay) {
  const isOpen = await openListed(({ targetUserId }) => targetUserId === userId);
  if (isOpen || !id) return;
  for (const one of drafts.left(userId)) drafts.end(one, one.isFirst === true);
  if (find(ProfileController).roleType === RoleType.Recruitment)
    void RecruiterNavigator.toTalentPositionInfo(userId, resumeId ?? 0, id);
  else void AppNavigator.toPostDetail(new PostInfoModel({ id, belonger: userId }));
}
