/*
 * Draws one list of messages twice, as the job seeker and as the recruiter see it. `Chat` gets a
 * layer of its own from `chatOf`, which fills the controller by hand, and renders the rows of its
 * history through `CellFor`. The common messages are built once, when the module loads, and handed
 * to both chats; the ones on their way or failed are made anew for each chat and come from its
 * viewer.
 */
import { useState } from "react";
import { CommonDataService } from "@/controller/common_data_service";
import { Layer } from "@/core/layer";
import { find, put } from "@/core/navigator";
import { LayerContext } from "@/core/navigator_hooks";
import { ChatDetailRecordItemModel } from "@/model/chat/chat_detail_record_model";
import { ChatUserInfoModel } from "@/model/chat/chat_session_model";
import { ChatArgModel } from "@/model/chat_arg_model";
import { PostInfoModel } from "@/model/post_info_model";
import { ResumeNoteModel, WorkExperienceModel } from "@/model/resume_note_model";
import { UserInfo } from "@/model/user_info";
import { Transfer } from "@/platform/media/transfer";
import { ChatCustomEventType as Event } from "@/shared/chat_custom_event_type";
import { ChatSendController } from "../chat_send_controller";
import { ChatListHintView } from "./cell";
import { CellFor } from "./cell_for";

export const title = "聊天";

type Values = Partial<ChatDetailRecordItemModel>;
/**
 * One number serves as user id and as dignity, so a message and its viewer can be matched by
 * either.
 */
const [SEEKER, RECRUITER] = [1, 2];

const avatar = (name: string) => `/storage/drawn/avatar/${name}.svg`;
/**
 * `seeker` and `recruiter` describe the partner, not the viewer: the job seeker's chat takes
 * `recruiter`, and the other way round.
 */
const seeker = { targetName: "林小满", targetAvatar: avatar("f12"), targetPostName: "医疗器械销售" };
const recruiter = { targetName: "萧浩然", targetAvatar: avatar("m7"), targetCompany: "凌云大药房" };

const post = new PostInfoModel({
  id: 1,
  title: "医疗器械销售",
  logo: `/storage/drawn/logo/3-${encodeURIComponent("凌云")}.svg`,
});
/**
 * The talent card takes the age from the birthday and draws one line for each past job, two here.
 */
const resume = new ResumeNoteModel({
  birthday: "1998-04-12",
  workExperienceList: [
    new WorkExperienceModel({ id: 1, corporationName: "汐岚医疗器械有限公司", postName: "销售代表" }),
    new WorkExperienceModel({ id: 2, corporationName: "廊坊市人民大药房", postName: "店员" }),
  ],
});

/** A chat that stands still, as one of the two sees it. */
function chatOf(dignity: number): Layer {
  const layer = new Layer({ remove() {} }, { kind: "page", name: "" });
  // Comes before `layer.use`, so the controller already finds the layer closed when it is first
  // asked for.
  layer.isOpen = false;
  const chat = layer.use(ChatSendController);
  const userInfo = new UserInfo({ userId: dignity, dignity, companyName: recruiter.targetCompany });
  Object.assign(chat, { userInfo, argModel: new ChatArgModel(dignity === SEEKER ? recruiter : seeker) });
  chat.post.set(post);
  chat.resume.set(resume);
  chat.contact.set(
    new ChatUserInfoModel({ name: chat.argModel.targetName, phone: "13800138000", wechat: "xilan_2026" }),
  );
  chat.history.take(messages);
  const sending = { msgType: "img", url: scene("garden"), width: 600, height: 400 };
  // Kept in a variable because its progress is reported below, once the message that it belongs to
  // has begun.
  const transfer = new Transfer();
  chat.history.begin(say(dignity, sending), transfer);
  chat.history.begin(say(dignity, { msgType: "txt", text: "正在发送" }));
  // `begin` hands back what `fail` takes, so this voice message passes through sending before it
  // shows as failed, while the text before it stays on its way.
  chat.history.fail(chat.history.begin(say(dignity, { msgType: "audio", duration: 8 })));
  // The picture stops at a share of 0.4: short of 1, so it can still be called off and its ring is
  // only partly drawn.
  transfer.sent(0.4);
  return layer;
}

const scene = (name: string) => `/storage/drawn/scene/${name}-3.svg`;

/**
 * Runs on through the whole module: the common messages take the first ids at load, and each call
 * of `chatOf` continues from there. No id comes twice, which matters because `msgId` is the React
 * key of a row.
 */
let count = 0;
/**
 * The sender is written both as a field and inside `ext`. `values` is spread last, so it can
 * replace any of the defaults. The timestamp is the same for all.
 */
const say = (fromUserDignity: number, values: Values) =>
  new ChatDetailRecordItemModel({
    msgId: String(++count),
    msgTimestamp: Date.UTC(2026, 4, 12, 6),
    fromUserId: String(fromUserDignity),
    ext: JSON.stringify({ fromUserDignity, fromUserId: fromUserDignity }),
    ...values,
  });

/**
 * Gives the same content once from each side, the job seeker's first, to show a bubble both as
 * one's own and as the partner's.
 */
const both = (values: Values) => [say(SEEKER, values), say(RECRUITER, values)];
/**
 * `exts` travels as a JSON string, and the cells read it back through `customExtsModel`.
 */
const event = (dignity: number, customEvent: Event, exts: object = {}) =>
  say(dignity, { msgType: "custom", customEvent, customExts: JSON.stringify(exts) });

/**
 * Spread into a request, it marks one that has no answer yet.
 */
const waits = { customMsgStatus: 0 };
/**
 * Serves both sides: the post is drawn mostly from the `job` fields, the talent also from the
 * `resume` ones. `jobTag` holds four tags, one more than a post shows.
 */
const card = {
  jobId: 1,
  jobTitle: "医疗器械销售",
  jobTitleTag: 1,
  jobSalary: "30-45元/时",
  jobCompanyName: "凌云大药房",
  jobCompanyFinancing: 2,
  jobRedEnvelope: 1,
  jobTag: "驾照,客户维护,方案讲解,出差",
  jobRecruiterAvatar: avatar("m7"),
  jobRecruiterName: "萧浩然",
  jobRecruiterJob: "招聘专员",
  resumeAvatar: avatar("f12"),
  resumeWorkYear: "2020-07",
  resumeWorkStatus: 1,
};
const file = { resumeFileName: "林小满-医疗器械销售-6年经验.pdf", resumeFileUrl: "https://example.com/resume.pdf" };
/**
 * The coordinates are strings here, and the location view turns them into numbers; the `loc`
 * messages below give numbers directly.
 */
const place = { address: "河北省廊坊市广阳区新华路50号万达广场写字楼A座1205", latitude: "39.52", longitude: "116.7" };

/**
 * The order counts, since the view tests pick pictures and answer buttons by position. Some
 * entries are extremes on purpose: a picture 1 wide and 100,000,000 high, a text with 4,900 line
 * breaks and a sentence repeated 40 times.
 */
const messages = [
  event(SEEKER, Event.greetJobInfo, card),
  ...both({ msgType: "txt", text: "您好" }),
  ...both({ msgType: "txt", text: "我对这个职位很感兴趣[微笑]，请问工作时间怎么安排？周末需要值班吗？[点赞][点赞]" }),
  ...both({ msgType: "img", url: scene("office"), width: 600, height: 400 }),
  say(RECRUITER, { msgType: "img", url: scene("street"), width: 300, height: 800 }),
  say(RECRUITER, { msgType: "img", url: scene("street"), width: 1, height: 100_000_000 }),
  say(RECRUITER, { msgType: "txt", text: `您好${"\n".repeat(4_900)}在吗` }),
  say(SEEKER, { msgType: "txt", text: "我做过五年的医疗器械销售，熟悉本地的医院。".repeat(40) }),
  ...both({ msgType: "audio", url: "/1.wav", duration: 2 }),
  ...both({ msgType: "audio", url: "/2.wav", duration: 45 }),
  ...both({ msgType: "loc", address: place.address, latitude: 39.52, longitude: 116.7 }),
  event(RECRUITER, Event.cardWorkAddress, { ...place, ...waits }),
  event(RECRUITER, Event.interviewInitiator, card),
  event(SEEKER, Event.interviewAgree),
  ...[SEEKER, RECRUITER].flatMap((dignity) => [
    event(dignity, Event.exchangePhoneAgree),
    event(dignity, Event.exchangePhoneRefuse),
    event(dignity, Event.exchangePhoneInitiator, waits),
    event(dignity, Event.exchangeWechatInitiator, waits),
    event(dignity, Event.exchangeWechatAgree),
    event(dignity, Event.exchangeWechatRefuse),
  ]),
  event(SEEKER, Event.requestResumeAgree, file),
  event(SEEKER, Event.requestResumeRefuse),
  event(RECRUITER, Event.requestResumeInitiator, waits),
  event(RECRUITER, Event.sendResumeAgree, file),
  event(RECRUITER, Event.sendResumeRefuse),
  event(SEEKER, Event.sendResumeInitiator, { ...file, ...waits }),
  event(SEEKER, Event.interviewRefuse),
  event(RECRUITER, Event.interviewCancel),
  event(SEEKER, Event.interviewSignIn),
  event(RECRUITER, Event.interviewVouch),
  event(SEEKER, Event.interviewRequestResult),
  event(RECRUITER, Event.interviewSendResult),
  event(RECRUITER, Event.offerInitiator, { ...card, jobCompanyName: "弘远科技" }),
  event(SEEKER, Event.offerAgree),
  event(SEEKER, Event.offerRefuse),
  event(SEEKER, Event.changeJob, { ...card, jobTitleTag: 0, jobRedEnvelope: 0, jobSalary: "8-12K·13薪" }),
  event(RECRUITER, Event.changeJob, card),
  ...[SEEKER, RECRUITER].flatMap((dignity) => [
    event(dignity, Event.sendCallRefuse),
    event(dignity, Event.sendCallCancel),
    event(dignity, Event.sendCallUnaccept),
    event(dignity, Event.sendCallOver, { voiceTime: 75 }),
    event(dignity, Event.sendCallFailed),
  ]),
];

/**
 * `LayerContext` leads `useLogic` in the cells to this chat's controller, so two chats can stand
 * on one page without mixing.
 */
const Chat = ({ dignity }: { dignity: number }) => {
  // The initializer runs once per mounted chat; calling `chatOf` on every render would make a new
  // controller and begin the three sends again.
  const [layer] = useState(() => chatOf(dignity));
  return (
    <LayerContext value={layer}>
      {layer.use(ChatSendController).history.list.rows.map((message) => (
        <CellFor key={message.msgId} message={message} />
      ))}
    </LayerContext>
  );
};

export default () => {
  // Runs before the chats below render, and reuses a service that is already there instead of
  // replacing it.
  useState(() => find.optional(CommonDataService) ?? put(new CommonDataService())); // brings the dictionaries
  return (
    <div className="-mx-16 flex flex-col gap-20 bg-ground py-20">
      <ChatListHintView>求职者看到的</ChatListHintView>
      <Chat dignity={SEEKER} />
      <ChatListHintView>招聘者看到的</ChatListHintView>
      <Chat dignity={RECRUITER} />
    </div>
  );
};
