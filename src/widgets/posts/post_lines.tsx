import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { DictionaryEnum, nameOf } from "@/common/dictionary_controller";
import type { PostInfoModel } from "@/model/post_info_model";
import { VelmoraImage } from "../velmora_image";
import { joined } from "./post_texts";

interface LineProps {
  post: PostInfoModel;
  className?: string;
}

/** On a post's card: the company, its financing stage and its size. */
export const CompanyLine = observer(({ post, className = "" }: LineProps) => (
  <div className={`flex items-center gap-20 text-13 ${className}`}>
    <span className="truncate">{post.corporationName}</span>
    <span className="shrink-0 empty:hidden">{nameOf(post.financeStage, DictionaryEnum.financing)}</span>
    <span className="shrink-0 empty:hidden">{nameOf(post.scale, DictionaryEnum.scaleOfCompany)}</span>
  </div>
));

interface PostTagProps {
  /** On the tinted card of a post with a red envelope. */
  isRed?: boolean;
  children: string;
}

/** One of the words that a post is known by. */
export const PostTag = ({ isRed = false, children }: PostTagProps) => (
  <span
    className={`max-w-full truncate rounded-4 px-8 text-11 leading-20 text-ink-soft ${isRed ? "bg-white/60" : "bg-[#F1F1F1]/60"}`}
  >
    {children}
  </span>
);

/** Who offers it; and at the end, where. */
export const RecruiterLine = observer(({ post, className = "", children }: LineProps & { children: ReactNode }) => (
  <div className={`flex h-20 items-center text-11 ${className}`}>
    {VelmoraImage.userAvatar(post.avatar, { width: 20, height: 20, isOnline: post.online ?? false })}
    <span className="min-w-0 truncate pr-12 pl-6 text-ink-faint">{joined(post.outName, post.outPost)}</span>
    <span className="ml-auto flex shrink-0 items-center text-ink-soft">{children}</span>
  </div>
));
