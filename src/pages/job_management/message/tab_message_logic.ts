/*
 * Holds the recruiter's conversations and the two ways to narrow them, by post and by message type
 * or talent mark. Each way is a task that fetches its choices, asks through a sheet and then sifts
 * the list. The filter is kept in the list and not here, so isPostChosen and isSifted are derived
 * from it and can't drift apart from what is shown.
 */
import { makeAutoObservable } from "mobx";
import { Task } from "@/core/task";
import type { MessageTabLabelModel } from "@/model/message/message_chat_session_model";
import { PostInfoModel } from "@/model/post_info_model";
import { granted } from "@/net/api_response";
import { MessageApi } from "@/net/apis/message_api";
import { ConversationList } from "@/pages/conversation/message/conversation_list";
import { AppNavigator } from "@/routes/app_navigator";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { showOptionFilter } from "@/widgets/filter/option_filter";
import { VelmoraBottomSheet } from "@/widgets/sheets/velmora_bottom_sheet";
import { VelmoraToast } from "@/widgets/velmora_toast";

/**
 * Means "no sifting" in the filter, and is also the value by which the server's own chips for
 * everything are recognised.
 */
const ALL = "all";
/**
 * Heads the offered posts. It is given no id, so choosing it passes on the model's default, which
 * isPostChosen must read as no post.
 */
const anyPost = new PostInfoModel({ postName: "全部沟通过的职位" });

/** What the server calls the two groups that conversations can be sifted by. */
const groups = { msgType: "消息类型", talentMark: "人才标记" };

/** The recruiter's conversations, with all talents or about one post. */
export class TabMessageLogic {
  readonly list = new ConversationList();

  constructor() {
    // autoBind lets the view pass openSpecial on as a bare function. The fields are set before the
    // constructor's body runs, so both tasks exist by now; list is left out and has to be
    // observable by itself.
    makeAutoObservable(this, { list: false }, { autoBind: true });
  }

  get isPostChosen(): boolean {
    return !!this.list.filter.postId;
  }

  get isSifted(): boolean {
    // A missing value counts as "all": {} is not sifted, while { msgType: "unread" } is, even
    // without a talentMark.
    const { msgType = ALL, talentMark = ALL } = this.list.filter;
    return msgType !== ALL || talentMark !== ALL;
  }

  readonly showPositionFilter = new Task(
    async (ask) => {
      const { filter } = this.list;
      const posts = await ask(granted(MessageApi.getPositionFilter()));
      const named = posts.map((post) => post.with({ postName: post.title || post.postName })); // the other is its category
      const post = await ask(VelmoraBottomSheet.showPositionFilter([anyPost, ...named], filter.postId ?? null));
      // The spread keeps message type and talent mark, since sift takes a whole filter and not a
      // change to one. Closing the sheet without a choice leaves everything as it was.
      if (post) this.list.sift({ ...filter, postId: post.id });
    },
    { busy: "" },
  );

  readonly showScreenFilter = new Task(
    async (ask) => {
      const { filter } = this.list;
      const labels = await ask(granted(MessageApi.getMessageTabLabelApp()));
      const shown = { msgType: groupOf(labels, "msgType"), talentMark: groupOf(labels, "talentMark") };
      // One empty group is enough to stop: a sheet with nothing to choose in one half is not
      // opened, and the filter stays unchanged.
      if (Object.values(shown).some(({ options }) => options.length === 0))
        return VelmoraToast.show("加载失败，请稍后再试");
      const { msgType, talentMark } = filter;
      const chosen = await ask(
        showOptionFilter(shown, { msgType: chosenIn(msgType), talentMark: chosenIn(talentMark) }),
      );
      // A group yields one value at most. With nothing chosen, [0] is undefined, which isSifted
      // and chosenIn both read as "all".
      if (chosen) this.list.sift({ ...filter, msgType: chosen.msgType[0], talentMark: chosen.talentMark[0] });
    },
    { busy: "" },
  );

  /** What a special row leads to. */
  openSpecial(chatType: string) {
    // A chatType not named here does nothing.
    if (chatType === "have_see_you") void RecruiterNavigator.toEnterpriseHaveSeeYou();
    else if (chatType === "interested") void RecruiterNavigator.toEnterpriseInterested();
    else if (chatType === "inappropriate_talent") void RecruiterNavigator.toEnterpriseNotFit();
    else if (chatType === "system_notification") void AppNavigator.toNotifySystemPage();
  }
}

/**
 * Finds the group by its Chinese title, which must equal the server's value exactly; otherwise the
 * options are empty and the caller reports a failure. A chip with "all" gets the value null, one
 * with "unread" keeps "unread".
 */
function groupOf(labels: readonly MessageTabLabelModel[], key: keyof typeof groups) {
  const title = groups[key];
  const chips = labels.find(({ value }) => value === title)?.communicateTabLabelResults ?? [];
  return { title, options: chips.map((chip) => ({ name: chip.name, value: chip[key] === ALL ? null : chip[key] })) };
}

/**
 * Turns a filter value back into the sheet's selection: undefined and "all" give [], "unread"
 * gives ["unread"].
 */
const chosenIn = (value = ALL) => (value === ALL ? [] : [value]);
