/*
 * Holds the state behind the job seeker's conversations: a list of everything, a second one that
 * can be narrowed, and whether the panel of choices is open. Choosing a screen closes the panel,
 * remembers the choice and sifts the second list, while the first stays as it is.
 */
import { makeAutoObservable, observableRef } from "mobx";
import type { Layer, Logic } from "@/core/layer";
import type { MessageChatSessionScreenModel } from "@/model/message/message_chat_session_model";
import { AppNavigator } from "@/routes/app_navigator";
import { ConversationLogic, ConversationTab } from "../conversation_logic";
import { ConversationList } from "./conversation_list";

const screens: readonly MessageChatSessionScreenModel[] = [
  { title: "我发起的", value: "owner", talentMark: "all" },
  { title: "BOSS发起", value: "target", talentMark: "all" },
  { title: "沟通中", value: "talking", talentMark: "all" },
  { title: "发过简历", value: "all", talentMark: "resume" },
  { title: "约过面试", value: "all", talentMark: "interview" },
  { title: "未读消息", value: "unread", talentMark: "all" },
];

/** The job seeker's conversations: all, and those of one kind. */
export class MessageLogic implements Logic {
  page!: Layer;
  readonly screens = screens;
  screen = screens[0]!;
  isScreenOpen = false;
  readonly allList = new ConversationList();
  /**
   * Starts with the `msgType` of `screens[0]`, so that the list agrees with the title shown before
   * anything is chosen.
   */
  readonly list = new ConversationList({ msgType: "owner" });

  /**
   * `screen` is observed by reference and stays the very object from `screens`, which the view
   * compares by `===`. `autoBind` lets the view pass methods as bare handlers.
   */
  constructor() {
    makeAutoObservable(
      this,
      { page: false, screens: false, screen: observableRef, allList: false, list: false },
      { autoBind: true },
    );
  }

  toggleScreen() {
    this.isScreenOpen = !this.isScreenOpen;
  }

  setMsgType(screen: MessageChatSessionScreenModel) {
    this.isScreenOpen = false;
    this.screen = screen;
    this.list.sift({ msgType: screen.value, talentMark: screen.talentMark });
  }

  /** What a special row leads to. */
  openSpecial(chatType: string) {
    const tab = {
      post_new_position: ConversationTab.newPost,
      interested: ConversationTab.concern,
      have_see_you: ConversationTab.check,
    }[chatType];
    // Compared with undefined, so that a tab numbered 0 would count too. An unknown type does
    // nothing.
    if (tab !== undefined) this.page.use(ConversationLogic).tab = tab;
    else if (chatType === "system_notification") void AppNavigator.toNotifySystemPage();
    else if (chatType === "not_interested") void AppNavigator.toNotInterested();
  }
}
