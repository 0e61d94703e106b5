/*
 * Draws one line of a conversation list in two variants: a chat with a person, and a row that
 * stands for a whole list. Both hand a picture, a title, a description, a tag and a time to Frame,
 * which lays them out above a second line passed as children. Lookup tables turn the codes of a
 * row into status words, tag titles and icon names; a code without an entry just shows nothing.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { CommonUtils } from "@/actions/common_utils";
import { RoleType } from "@/common/role_type";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { kinds } from "@/pages/props/cards";
import { propKinds, propTags } from "@/shared/prop_kind";
import { Badge } from "@/widgets/badge";
import { joined } from "@/widgets/posts/post_texts";
import { Row } from "@/widgets/row";
import { VelmoraImage } from "@/widgets/velmora_image";
import type { Conversation } from "./conversation_list";

/** By `msgStatus`. */
const STATUS = [
  "「送达」",
  "「已读」",
  "「交换电话」",
  "「交换微信」",
  "「面试邀请」",
  "「录用通知」",
  "「求简历」",
  "「新招呼」",
];

/** What has brought the two together. */
const TAGS: Record<string, string> = Object.fromEntries(
  propKinds.map((kind) => [propTags[kind], kinds[kind].shortTitle]),
);

/**
 * By `chatType`: the part of the file name after `icon_msg_`, so `have_see_you` loads
 * `icon_msg_see.svg`. A type that is missing here gets neither picture nor unread badge, since
 * SpecialRow draws both only where the lookup succeeds.
 */
const ICONS: Record<string, string> = {
  have_see_you: "see",
  system_notification: "notify",
  post_new_position: "new_post",
  actively_seek_employment: "new_post",
  interested: "interested",
  not_interested: "not_interested",
  inappropriate_talent: "not_interested",
};

/**
 * Never shrinks: where the line is short of room, the description beside it gives way.
 */
const Tag = ({ children }: { children: string }) => (
  <span className="shrink-0 rounded-2 bg-brand/10 px-4 text-11 leading-16 text-brand">{children}</span>
);

interface ConversationRowProps {
  row: Conversation;
  /** From this status on the last words call for the reader. */
  redFrom?: number;
  onTap?: () => void;
  /** At the end of the last words. */
  children?: ReactNode;
}

/** The one row of a chat in every list. */
export function ConversationRow({ row, redFrom = 2, onTap, children }: ConversationRowProps) {
  // `msgStatus` picks both the word and its colour. With the default `redFrom` of 2, status 1
  // gives a faint 「已读」 and 2 a red 「交换电话」; a caller that passes 4 keeps 2 and 3 faint. Null counts
  // as 0 for the colour but as -1 for the word, so nothing is printed instead of a false 「送达」.
  const { targetAvatar, targetName, unReadNum, tagType, msgStatus, msgText, msgTimestamp } = row;
  // Undefined for a missing or unknown `tagType`, and then no tag is drawn.
  const tag = TAGS[tagType ?? ""];
  const isRecruiter = find(ProfileController).roleType === RoleType.Recruitment;
  return (
    <Frame
      onTap={onTap}
      picture={
        <Badge count={unReadNum ?? 0} room={12}>
          {VelmoraImage.userAvatar(targetAvatar, { width: 46, height: 46 })}
        </Badge>
      }
      // As wide as whole characters, so that a name that is cut leaves no hole behind it.
      title={<span className="max-w-[6.1em] shrink-0 truncate text-15 font-medium">{targetName}</span>}
      about={isRecruiter ? row.targetPostName : joined(row.targetCompany, row.targetJob)}
      tag={tag && <Tag>{tag}</Tag>}
      time={msgTimestamp}
    >
      <span className={`shrink-0 ${(msgStatus ?? 0) < redFrom ? "text-ink-faint" : "text-[#F53939]"}`}>
        {STATUS[msgStatus ?? -1]}
      </span>
      <span className="min-w-0 flex-1 truncate">{msgText}</span>
      {children}
    </Frame>
  );
}

/** A row that leads to a list of its own. */
export const SpecialRow = ({ row, onTap }: { row: Conversation; onTap: () => void }) => (
  <Frame
    onTap={onTap}
    picture={
      ICONS[row.chatType ?? ""] && (
        <Badge count={row.unReadNum ?? 0} room={12}>
          <VelmoraImage source={`assets/images/icon_msg_${ICONS[row.chatType ?? ""]}.svg`} width={46} height={46} />
        </Badge>
      )
    }
    title={<span className="shrink-0 truncate text-15 font-medium">{row.specialTypeTitle}</span>}
    about={row.specialTypeTitleDesc}
    tag={<Tag>官方</Tag>} // whatever name and picture somebody takes, this they can't
    time={row.msgTimestamp}
  >
    <span className="truncate">{row.specialTypeContent}</span>
  </Frame>
);

interface FrameProps {
  picture: ReactNode;
  title: ReactNode;
  about: string | null;
  tag?: ReactNode;
  time: number | null;
  onTap?: () => void;
  /** The second line. */
  children: ReactNode;
}

/**
 * The picture column keeps its width even without a picture, so the texts of all rows line up. In
 * the first line only the description gives way. It needs `min-w-0` for that: a flex item
 * otherwise won't get narrower than its content, and a long text would push the time out.
 */
const Frame = observer(({ picture, title, about, tag, time, onTap, children }: FrameProps) => (
  <Row onTap={onTap} margin={0} line="" className="h-70 gap-14 bg-white px-20">
    <span className="w-46 shrink-0">{picture}</span>
    <span className="min-w-0 flex-1">
      <span className="flex items-center gap-8">
        {title}
        <span className="min-w-0 flex-1 truncate text-13 text-ink-faint">{about}</span>
        {tag}
        <span className="shrink-0 text-12 text-ink-faint">{CommonUtils.timestampDecode(time)}</span>
      </span>
      <span className="mt-4 flex items-center text-13 text-ink-soft">{children}</span>
    </span>
  </Row>
));
