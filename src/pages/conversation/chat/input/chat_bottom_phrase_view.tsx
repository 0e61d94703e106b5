import { MessageSquarePlus, Settings2 } from "lucide-react";
import { observer } from "mobx-react-lite";
import { useLayoutEffect, useRef, useState } from "react";
import { useLogic } from "@/core/navigator_hooks";
import { AppNavigator } from "@/routes/app_navigator";
import { ChatAddUsualMsgLastPageTag } from "@/routes/page_modes";
import { PagedListView } from "@/widgets/paged_list_view";
import { ChatController } from "../chat_controller";

const FOOT = "flex flex-1 items-center justify-center gap-8 presses-row";

/** The user's phrases; a tap puts one into the line. */
export const ChatBottomPhraseView = observer(() => {
  const chat = useLogic(ChatController);
  const use = (text: string) => {
    chat.inputText = text;
  };
  return (
    <>
      <PagedListView
        list={chat.phrases}
        canRefresh={false}
        emptyWidget={<p className="pt-56 text-center text-13 text-ink-faint">把常说的话存在这里，一点就能用</p>}
      >
        {({ content }) => <Phrase text={content ?? ""} onTap={use} />}
      </PagedListView>
      <div className="flex h-66 shrink-0 border-t-[0.5px] border-line text-14">
        <button
          type="button"
          className={FOOT}
          onClick={() => void AppNavigator.toChatAddUsualMsgPage(ChatAddUsualMsgLastPageTag.chatDetail)}
        >
          <MessageSquarePlus className="size-18" strokeWidth={1.6} />
          添加
        </button>
        <span className="w-[0.5px] bg-line" />
        <button type="button" className={FOOT} onClick={() => void AppNavigator.toChatManageUsualMsgPage()}>
          <Settings2 className="size-18" strokeWidth={1.6} />
          管理
        </button>
      </div>
    </>
  );
});

/** One line of it, and the rest when it is asked for. */
function Phrase({ text, onTap }: { text: string; onTap: (text: string) => void }) {
  const line = useRef<HTMLButtonElement>(null);
  const [isLong, setLong] = useState(false);
  const [isOpen, setOpen] = useState(false);
  useLayoutEffect(() => {
    const { scrollWidth, clientWidth } = line.current!;
    if (!isOpen) setLong(scrollWidth > clientWidth);
  }, [isOpen]);
  return (
    <div className="relative mx-14 flex items-end gap-8 border-b-[0.5px] border-line py-18 text-14 leading-21">
      <button
        ref={line}
        type="button"
        className={`min-w-0 flex-1 text-left presses-card ${isOpen ? "" : "truncate"}`}
        onClick={() => onTap(text)}
      >
        {text}
      </button>
      {isLong && (
        <button
          type="button"
          className="relative shrink-0 text-brand before:absolute before:-inset-12"
          onClick={() => setOpen(!isOpen)}
        >
          {isOpen ? "收起" : "展开"}
        </button>
      )}
    </div>
  );
}
