/*
 * Holds the frame and the parts that pages about buying or using cards have in common. The frame
 * puts the caller's content between the app bar and a fixed bar at the foot, and the small print
 * and the post go into that content. Rules keys its items by their text, so the texts within one
 * list must differ.
 */
import { RefreshCw } from "lucide-react";
import type { ReactNode } from "react";
import type { ListByUserIdSort } from "@/model/recruit_talent/list_by_user_id_sort";
import { BottomBar } from "@/widgets/bottom_bar";
import { Page, warmLook } from "@/widgets/page";
import { ownPostPay } from "@/widgets/posts/choose_own_post";

/**
 * What a page fills in; only the actions may be left out.
 */
interface CardPageProps {
  title: string;
  /** In the app bar. */
  actions?: ReactNode;
  /** At the foot: what it costs, and the button that goes on. */
  bar: ReactNode;
  /**
   * The content between the app bar and the foot.
   */
  children: ReactNode;
}

/** Where a recruiter buys cards, or puts one to use. */
export const CardPage = ({ title, actions, bar, children }: CardPageProps) => (
  <Page
    title={title}
    {...warmLook}
    appBar={{ ...warmLook.appBar, actions }}
    className="px-16 pt-8 pb-24"
    footer={<BottomBar className="justify-between gap-12">{bar}</BottomBar>}
  >
    {children}
  </Page>
);

/** The small print. */
export const Rules = ({ children }: { children: readonly string[] }) => (
  <ul className="mt-20 whitespace-pre-wrap text-12 leading-[1.6] text-ink-faint">
    {children.map((rule) => (
      <li key={rule}>*{rule}</li>
    ))}
  </ul>
);

/**
 * Takes in whatever ownPostPay needs for the pay line, so a change to that function's first
 * parameter reaches the callers of PostToShow through the type. A post from another model fits
 * too, if it has these fields.
 */
export type ShownPost = Pick<ListByUserIdSort, "id" | "postName" | "endTime"> & Parameters<typeof ownPostPay>[0];

/** The post that an exposure card is for. */
export const PostToShow = ({ post, onChange }: { post: ShownPost | null; onChange: () => void }) => (
  <div className="relative flex min-h-44 items-center justify-between gap-12">
    <span className="min-w-0">
      {post ? (
        <>
          <span className="block truncate text-16 font-medium">{post.postName}</span>
          <span className="mt-2 block text-13 text-brand">{ownPostPay(post)}</span>
        </>
      ) : (
        <span className="text-ink-faint">请选择曝光职位</span>
      )}
    </span>
    <button
      type="button"
      className="presses-card flex shrink-0 items-center gap-4 text-13 text-ink-soft"
      onClick={() => onChange()}
    >
      <RefreshCw className="size-13" strokeWidth={1.8} />
      更换职位
    </button>
  </div>
);
