/*
 * Draws a talent as one of two cards: one for somebody new, with buttons to chat and to turn them
 * down, and one for somebody already known, where the chat label is mere text. Both build a list
 * of facts and pass it to a shared head with picture, name and badge, then add work, wish, tags
 * and a few words about the person. The cards hold no state: presses go to the caller's callbacks,
 * and as MobX observers they redraw when observable values read in their own rendering change.
 */
import { Heart, X } from "lucide-react";
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { DictionaryEnum, nameOf } from "@/common/dictionary_controller";
import { Sex } from "@/shared/codes";
import { partsOf } from "@/texts/text_utils";
import { VelmoraUtils } from "@/texts/velmora_utils";
import { joined } from "../posts/post_texts";
import { VelmoraImage } from "../velmora_image";

/** What every record of a talent tells, in whichever list it stands. */
export interface Talent {
  avatar: string | null;
  nickName: string | null;
  /** 0 male. */
  sex: number | null;
  /**
   * Null counts as offline: the head then shows no badge.
   */
  online: boolean | null;
  /** Empty for a fresh graduate, nothing where they haven't said. */
  startWorkDate: string | null;
  /**
   * A code, turned into words by `nameOf` with the education dictionary. Where that gives nothing,
   * each card puts its own word for unknown.
   */
  maxBackground: number | null;
  /**
   * Null is drawn like an empty list. `tag` holds several tags in one string; the card for known
   * talents reads it from the first entry alone, while the other card gets its tags as a prop.
   */
  workExperienceList: readonly { corporationName: string | null; postName: string | null; tag: string | null }[] | null;
  /**
   * Null and "" both give way to a placeholder sentence.
   */
  personalStrength: string | null;
}

/** What a talent looks for, with a salary in thousands. */
interface Wish {
  postName: string | null;
  lowestMoney: number | null;
  maximumMoney: number | null;
}

/**
 * The higher amount goes first, then the lower: swapping them would pass the type check unnoticed,
 * as both are numbers or null. Without a wish all the arguments are null.
 */
const salaryOf = (wish: Wish | null) =>
  VelmoraUtils.getExpSalaryString(wish?.maximumMoney ?? null, wish?.lowestMoney ?? null, null);

interface TalentCardProps {
  /** `isFirstChat` until the recruiter has talked with them. */
  talent: Talent & { isFirstChat: boolean | null };
  /**
   * Null leaves out both the salary among the facts and the line with the wished post.
   */
  wish: Wish | null;
  /** The picture is blurred: the talent may not be recognised yet. */
  isFiltered?: boolean;
  /** Joined by ",". */
  tags?: string | null;
  /** Below a line. */
  footer?: ReactNode;
  /**
   * Called from the button around the name, without the click event.
   */
  onTap: () => void;
  onChat: () => void;
  /**
   * The card merely reports the press. Asking for a reason and removing the talent are up to the
   * caller.
   */
  onInappropriate: () => void;
}

/** A talent whom the recruiter may want to get to know. */
export const TalentCard = observer(
  ({ talent, wish, isFiltered, tags, footer, onTap, onChat, onInappropriate }: TalentCardProps) => (
    <article className={CARD}>
      <Head
        talent={talent}
        isFiltered={isFiltered}
        badge="今日活跃"
        facts={[
          VelmoraUtils.getTalentWorkExp(talent.startWorkDate),
          nameOf(talent.maxBackground, DictionaryEnum.education) || "未知",
          ...(wish ? [salaryOf(wish)] : []),
        ]}
        onTap={onTap}
      >
        <button
          type="button"
          className={`relative z-2 before:absolute before:-inset-7 print:hidden ${PILL}`}
          onClick={() => onChat()}
        >
          {talent.isFirstChat ? "打招呼" : "继续沟通"}
        </button>
      </Head>
      <Works of={talent.workExperienceList} />
      <WishLine of={wish?.postName} />
      <Tags of={partsOf(tags)} className="flex-wrap" />
      <div className="flex items-center gap-13 pt-12 pb-18 text-ink-faint">
        <p className="line-clamp-2 min-w-0 flex-1">{talent.personalStrength || "待完善信息"}</p>
        <button
          type="button"
          aria-label="不合适"
          className="relative z-2 shrink-0 text-[#C2C2C2] before:absolute before:-inset-14"
          onClick={() => onInappropriate()}
        >
          <X className="size-15" />
        </button>
      </div>
      {footer && (
        <footer className="-mx-18 border-t-[0.5px] border-line px-18 py-10 leading-17 text-ink-faint">{footer}</footer>
      )}
    </article>
  ),
);

interface KnownTalentCardProps {
  talent: Talent & { birthday: string | null };
  /** Stands where no work does. */
  wish?: Wish | null;
  /**
   * Chooses between the two chat labels and nothing else. Left out, it counts as false, so the
   * label speaks of going on with a talk.
   */
  isFirstChat?: boolean;
  onTap: () => void;
}

/** A talent whom the recruiter has collected or talked with: the whole card leads to the resume. */
export const KnownTalentCard = observer(({ talent, wish, isFirstChat = false, onTap }: KnownTalentCardProps) => {
  // With null turned into an empty list, the slice, the length check and the first entry below
  // need no further care. Of three jobs the first two are drawn, and the first gives at most four
  // tags. With no job the wish takes their place, if there is one, and no tags are read.
  const works = talent.workExperienceList ?? [];
  return (
    <article className={`${CARD} pb-18`}>
      <Head
        talent={talent}
        badge="在线"
        facts={[
          VelmoraUtils.getUserAge(talent.birthday),
          VelmoraUtils.getTalentWorkExp(talent.startWorkDate),
          nameOf(talent.maxBackground, DictionaryEnum.education) || "未知学历",
        ]}
        onTap={onTap}
      >
        <span className={PILL}>{isFirstChat ? "打招呼" : "继续沟通"}</span>
      </Head>
      <Works of={works.slice(0, 2)} />
      {works.length === 0 && wish && <WishLine of={joined(wish.postName, salaryOf(wish))} />}
      <Tags of={partsOf(works[0]?.tag).slice(0, 4)} className="max-h-24 flex-wrap overflow-hidden" />
      <p className="mt-12 line-clamp-2 text-ink-faint">{talent.personalStrength || "暂无个人简介"}</p>
    </article>
  );
});

/**
 * `isolate` gives each card its own stacking order, so the `z-1` and `z-2` of the buttons inside
 * count within the card and can't rise above things outside it. `relative` makes it the box for
 * absolutely placed children. The side padding of 18 is what the footer's `-mx-18` takes back to
 * let its line run from edge to edge.
 */
const CARD = "relative isolate rounded-8 bg-white px-18 pt-18 text-12";
/**
 * Worn by a real button on one card and by a plain span on the other. The button adds an unseen
 * margin of 7 on each side for the finger: 30 + 2 × 7 = 44 high.
 */
const PILL = "flex h-30 w-70 shrink-0 items-center justify-center rounded-16 border-[0.5px] border-brand text-brand";

interface TalentFaceProps {
  /**
   * Just these two fields, so that the picture can also be drawn where the rest of a talent isn't
   * at hand.
   */
  talent: Pick<Talent, "avatar" | "sex">;
  isFiltered?: boolean;
}

/** The picture of a talent, with a mark for their sex. */
export const TalentFace = ({ talent: { avatar, sex }, isFiltered }: TalentFaceProps) => (
  <span className="relative size-42 shrink-0">
    {VelmoraImage.userAvatar(avatar, { width: 40, height: 40, isFiltered })}
    <span className="absolute top-0 right-0 flex rounded-6 border border-white">
      <VelmoraImage
        source={`assets/image_recruit/icon_sex_${sex === Sex.male ? "m" : "f"}.svg`}
        width={12}
        height={12}
      />
    </span>
  </span>
);

interface HeadProps {
  talent: Talent;
  isFiltered?: boolean;
  /** Of who is here. */
  badge: string;
  /**
   * Empty entries are dropped before drawing, so no dividing line stands beside a gap: "34", ""
   * and "本科" give two facts with one line between them.
   */
  facts: readonly string[];
  onTap: () => void;
  /**
   * Stands at the right end of the row, after the column with name and facts.
   */
  children: ReactNode;
}

/**
 * A long name is cut short rather than pushing the badge or the children out: the column and the
 * name may shrink below their text (`min-w-0`), while the badge, the picture and the pill may not.
 */
const Head = ({ talent, isFiltered, badge, facts, onTap, children }: HeadProps) => (
  <div className="flex items-center gap-8">
    <TalentFace talent={talent} isFiltered={isFiltered} />
    <div className="min-w-0 flex-1">
      <div className="flex items-center gap-8">
        <button
          type="button"
          className="min-w-0 truncate text-left text-18 font-medium presses-card before:z-1 before:rounded-8"
          onClick={() => onTap()}
        >
          {talent.nickName}
        </button>
        {talent.online && (
          <span className="shrink-0 rounded-4 border-[0.5px] border-[#7DE2A7] bg-[#E5FAF1] px-4 text-10 leading-14 text-[#2BDF75]">
            {badge}
          </span>
        )}
      </div>
      <div className="mt-6 flex h-12 items-center divide-x-[0.5px] divide-ink-faint text-ink-soft *:px-5 *:leading-12 *:first:pl-0">
        {facts.filter(Boolean).map((fact, index) => (
          <span key={index}>{fact}</span>
        ))}
      </div>
    </div>
    {children}
  </div>
);

/**
 * For null or an empty list the box has no children, and `empty:hidden` takes it away together
 * with its top margin. The jobs carry no id, so their position serves as key.
 */
const Works = ({ of }: { of: Talent["workExperienceList"] }) => (
  <div className="mt-13 flex flex-col gap-2 empty:hidden">
    {of?.map(({ corporationName, postName }, index) => (
      <p key={index} className="flex items-center gap-10">
        <VelmoraImage source="assets/image_recruit/icon_work_experience.svg" width={11} height={10} />
        <span className="truncate">{joined(corporationName, postName)}</span>
      </p>
    ))}
  </div>
);

/** Nothing where somebody keeps it to themselves. */
const WishLine = ({ of }: { of: string | null | undefined }) =>
  of ? (
    <p className="mt-13 flex items-center gap-10">
      <Heart className="size-11 shrink-0 text-ink-faint" strokeWidth={2} />
      <span className="truncate">求职期望：{of}</span>
    </p>
  ) : null;

/**
 * The text of a tag is its key, so a list should not hold the same tag twice. Without tags the box
 * hides itself. Whether the tags may wrap, and how high they may grow, comes from the caller.
 */
const Tags = ({ of, className }: { of: readonly string[]; className: string }) => (
  <div className={`mt-9 flex gap-x-14 gap-y-5 empty:hidden ${className}`}>
    {of.map((tag) => (
      <span key={tag} className="rounded-4 bg-[#F1F1F1]/60 px-12 py-4 text-11 text-ink-soft">
        {tag}
      </span>
    ))}
  </div>
);
