/*
 * Leads a job seeker who enters a chat through what is waiting: the invitation to an interview,
 * then an offer, then the question about the post. Each step is awaited and may lead to another
 * page, so before each one the chat must be the top layer again. The steps take their data from
 * the chat's controller and skip themselves when there is nothing to show.
 */
import { navigator } from "@/core/navigator";
import type { ChatFirstModel } from "@/model/chat_first_model";
import { ChatApi } from "@/net/apis/chat_api";
import { InterViewApi } from "@/net/apis/interview_api";
import { AppNavigator } from "@/routes/app_navigator";
import { InterviewStatus } from "@/shared/codes";
import { quote } from "@/shared/sentence";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import type { ChatSendController } from "../chat_send_controller";
import { ChatInterviewAlert, ChatOfferAlert } from "./chat_invitations";

/**
 * Compares the layer itself, so a dialog or page above the chat counts as not in front.
 */
const isInFront = ({ page }: ChatSendController) => navigator.top === page;

/** What waits for a job seeker who comes to the chat: one after the other, while the chat is to be seen. */
export async function showNotices(chat: ChatSendController, first: ChatFirstModel) {
  if (isInFront(chat)) await showInterview(chat);
  if (isInFront(chat)) await showOffer(chat);
  if (isInFront(chat)) await askAboutPost(chat, first);
}

async function showInterview({ sessionStatusModel }: ChatSendController) {
  const { interviewStatus, interviewDetails, interviewChanges: changes } = sessionStatusModel;
  // An invitation that has been answered, or that came without details, is not shown.
  if (interviewStatus !== InterviewStatus.WAIT_RECEIVE || !interviewDetails) return;
  // Only true goes on to the interview; closing the dialog without a value ends here.
  if (!(await navigator.openDialog<boolean>(<ChatInterviewAlert interview={interviewDetails} changes={changes} />)))
    return;
  const id = interviewDetails.interviewRecordId ?? 0;
  // Not awaited, so the interview page opens without waiting for the reply.
  void ChatApi.getInterviewAlert(id);
  await AppNavigator.toInterview(id);
}

async function showOffer(chat: ChatSendController) {
  const { offerRecordId } = chat.sessionStatusModel;
  if (offerRecordId === null) return;
  const { responseData } = await InterViewApi.getOfferRecord(offerRecordId);
  // Asks again whether the chat is in front, because the user may have left during the request and
  // the dialog would then open over another page.
  if (responseData?.offerStatus !== 0 || !isInFront(chat)) return;
  const { targetCompany, targetName } = chat.argModel;
  const alert = <ChatOfferAlert company={targetCompany ?? ""} name={targetName ?? ""} />;
  if (await navigator.openDialog<boolean>(alert)) await AppNavigator.toChatOfferDetail(String(offerRecordId));
}

/** Who comes from another post than the chat is about may turn to it; otherwise the chat stays with its own. */
async function askAboutPost(chat: ChatSendController, { positionId }: ChatFirstModel) {
  // With the same post on both sides, say 7 and 7, there is nothing to ask.
  if (positionId === chat.argModel.publishPostId) return;
  const content = `是否切换为${quote(chat.postInfoModel.postName ?? "")}岗位`;
  // Yes sends the change as a message. No returns the chat to the post it was about, unless the
  // chat has none.
  if (await VelmoraDialog.showNormalAlert({ content })) await chat.sendChangeJobMessage(chat.postInfoModel);
  else if (positionId) await chat.takePost(positionId);
}
