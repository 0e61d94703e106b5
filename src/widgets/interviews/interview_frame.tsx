import type { ReactNode } from "react";
import { quote } from "@/shared/sentence";
import { HelpBubble } from "../help_bubble";
import { PicturePage } from "../picture_page";
import { Arrow, Row } from "../row";

interface FrameProps {
  /** How the interview stands. */
  title: string;
  note?: string;
  actions?: ReactNode;
  footer?: ReactNode;
  /** Cards. */
  children: ReactNode;
}

/** A page about one interview: its headline white on a picture, and cards below. */
export const InterviewFrame = ({ title, note, actions, footer, children }: FrameProps) => (
  <PicturePage
    picture="assets/image_recruit/interview_bg.png"
    headline={title}
    note={note}
    appBar={{ actions }}
    footer={footer && <div className="bg-white shadow-[0_100px_white] holds-buttons">{footer}</div>}
    className="px-12 pb-20"
  >
    <div className="mt-16 flex min-h-360 flex-col gap-12">{children}</div>
  </PicturePage>
);

export const InterviewSection = ({ title, children }: { title?: string; children: ReactNode }) => (
  <section className="rounded-8 bg-white px-16 py-6">
    {title && <h2 className="pt-10 pb-4 text-16 font-medium">{title}</h2>}
    {children}
  </section>
);

interface ItemProps {
  title: string;
  content?: ReactNode;
  /** Stands at the right end. */
  value?: string;
  /** What a question mark behind the content explains. */
  help?: ReactNode;
  showBottomLine?: boolean;
  onTap?: () => void;
}

/** One fact about an interview; with a tap it is changed, or leads on. */
export const RecruitInterViewCardItemView = ({
  title,
  content,
  value,
  help,
  showBottomLine = true,
  onTap,
}: ItemProps) => (
  <Row onTap={onTap} margin={16} line={showBottomLine ? "border-b border-ground" : ""} className="h-44 gap-6">
    <span className="w-64 shrink-0 text-ink-faint">{title}</span>
    <span className="truncate">{content}</span>
    {help && <HelpBubble label={`${title}说明`}>{help}</HelpBubble>}
    <span className="ml-auto shrink-0">{value}</span>
    {onTap && <Arrow className="text-[#C8C8C8]" />}
  </Row>
);

interface Contact {
  name: string | null;
  phone: string | null;
  className?: string;
}

/** However long the name is, the number that the app knows stands behind it as a whole. */
export const ContactOf = ({ name, phone, className = "" }: Contact) => (
  <span className="flex gap-4">
    <span className="truncate">{name}</span>
    <span className={`shrink-0 ${className}`}>{phone}</span>
  </span>
);

/** What the recruiter pays whoever comes, in yuan, with the rules about it. */
export const SignInPacketItem = ({ amount, note }: { amount: number; note?: string }) => (
  <RecruitInterViewCardItemView
    title="签到红包"
    content={<span className="text-brand">￥{amount}</span>}
    value={note}
    help={
      <>
        1.发送本岗位面试邀请，需锁定{amount}岚豆，在求职者签到后需招聘者确认，求职者可获得签到红包；
        <br />
        2.如有未签到情况，在面试开始时间后1小时系统将自动原路退回；
        <br />
        3.如需关闭 请前往【岗位管理】中关闭岗位红包项。
      </>
    }
  />
);

/** Why it was called off: by the recruiter, or because they could no longer hold it. */
export const CancelReason = ({ interview: { cancelReason } }: { interview: { cancelReason: string | null } }) =>
  cancelReason && (
    <p className="text-center text-12 wrap-anywhere text-ink-faint">取消原因：{quote(cancelReason, 50)}</p>
  );
