import { BadgeCheck, Camera, Image, type LucideIcon, MapPin, Mic, Phone, Repeat } from "lucide-react";
import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_hooks";
import { ChatController } from "../chat_controller";
import { ChatRecordView } from "./chat_record_view";

interface Item {
  title: string;
  Icon: LucideIcon;
  run: (chat: ChatController) => void;
}

const forBoth: Item[] = [
  { title: "相册", Icon: Image, run: (chat) => void chat.sendPicture("album") },
  {
    title: "语音",
    Icon: Mic,
    run: (chat) => {
      chat.showRecord = true;
    },
  },
  { title: "语音电话", Icon: Phone, run: (chat) => void chat.audioCall.run() },
  { title: "拍摄", Icon: Camera, run: (chat) => void chat.sendPicture("camera") },
];
const forRecruiters: Item[] = [
  { title: "发送地址", Icon: MapPin, run: (chat) => void chat.sendLocation.run() },
  { title: "更换职位", Icon: Repeat, run: (chat) => void chat.exchangePosition.run() },
  { title: "录用通知", Icon: BadgeCheck, run: (chat) => chat.sendOfferNotice() },
];

/** What can be said other than by typing. */
export const ChatBottomAddView = observer(() => {
  const chat = useLogic(ChatController);
  if (chat.showRecord) return <ChatRecordView />;
  return (
    <div className="grid min-h-0 scrolls-y grid-cols-4 gap-y-18 pt-24">
      {[...forBoth, ...(chat.send.isJobSeeker ? [] : forRecruiters)].map(({ title, Icon, run }) => (
        <button key={title} type="button" className="flex flex-col items-center" onClick={() => run(chat)}>
          <span className="flex h-43 w-48 items-center justify-center rounded-3 bg-ground">
            <Icon className="size-22" strokeWidth={1.6} />
          </span>
          <span className="mt-8 text-12 text-ink-faint">{title}</span>
        </button>
      ))}
    </div>
  );
});
