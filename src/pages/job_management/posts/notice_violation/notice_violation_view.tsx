/*
 * Shows the loaded punishments as three columns of account, offence and outcome, moving inside a
 * vertical marquee under a heading that stays put. The page itself does not scroll: the list takes
 * the height left between heading and footnote, and the rows move within it.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { binding, useLogic } from "@/core/navigator_hooks";
import { LoadedView } from "@/widgets/loaded_view";
import { Marquee } from "@/widgets/marquee";
import { Page } from "@/widgets/page";
import { Words } from "@/widgets/words";
import { NoticeViolationLogic } from "./notice_violation_logic";

const Marked = ({ children }: { children: ReactNode }) => <span className="text-[#6BA6F5]">{children}</span>;

/**
 * Shared by the heading and the rows so that their columns line up; *:px-6 pads each direct child.
 */
const COLUMNS = "grid grid-cols-3 items-center text-center text-balance *:px-6";

export const NoticeViolationPage = observer(() => {
  // Rows are keyed by position, as phone shows just the end of a number and may repeat. A missing
  // reason or result is drawn as an empty cell, which keeps the three columns in place.
  const { notices } = useLogic(NoticeViolationLogic);
  return (
    <Page title="违规公告" isGrey scrolls={false} className="px-18">
      <p className="pt-10 pb-20">为了打造健康的使用环境，对今日违规账号处理如下：</p>
      <div
        className={`h-62 shrink-0 rounded-t-8 bg-linear-to-r from-[#FFF7F7] via-white to-[#FFFBEA] font-bold ${COLUMNS}`}
      >
        <span>违规账号</span>
        <span>违规行为</span>
        <span>处理结果</span>
      </div>
      <div className="flex min-h-0 flex-1 flex-col rounded-b-8 bg-white">
        <LoadedView of={notices} isPart>
          {(list) => (
            <Marquee isVertical className="rounded-b-8">
              {list.map(({ phone, reason, result }, at) => (
                <div key={at} className={`h-60 text-13 ${COLUMNS}`}>
                  <span>尾号{phone}</span>
                  <span>
                    <Words>{reason ?? ""}</Words>
                  </span>
                  <span className="text-brand">
                    <Words>{result ?? ""}</Words>
                  </span>
                </div>
              ))}
            </Marquee>
          )}
        </LoadedView>
      </div>
      <p className="pt-20 pb-40 text-12 text-ink-faint">
        重要提示：<Marked>色情、诈骗</Marked>等严重违规行为可能会导致全公司所有账号被<Marked>永久封禁</Marked>
        ，请文明招聘，合规使用。
      </p>
    </Page>
  );
});

export const NoticeViolationBinding = binding(NoticeViolationPage, NoticeViolationLogic);
