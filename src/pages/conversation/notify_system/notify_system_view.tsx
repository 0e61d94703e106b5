/*
 * Shows the system's notices, with a tab for each kind, and reports those that come to sight.
 * Every Notice watches its own heading and calls `see` of NotifySystemLogic once it is on the
 * screen; the logic gathers the ids and tells the server. Whether the page is covered is judged
 * there, not here.
 */
import { observer } from "mobx-react-lite";
import { useEffect, useEffectEvent, useRef } from "react";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { NofitySystemModelRecords } from "@/model/message/notify_system_model";
import { Badge } from "@/widgets/badge";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { NotifySystemLogic } from "./notify_system_logic";

export const NotifySystemPage = observer(() => {
  const { tabs, see } = useLogic(NotifySystemLogic);
  return (
    <Page title="系统通知" isGrey scrolls={false}>
      <Tabs>
        <TabRow titles={tabs.map(({ title }) => title)} look="red" fontSize={16} isStretched />
        <TabPages>
          {tabs.map(({ title, notices }) => (
            <PagedListView key={title} list={notices} className="px-14">
              {(notice) => <Notice notice={notice} onSeen={see} />}
            </PagedListView>
          ))}
        </TabPages>
      </Tabs>
    </Page>
  );
});

interface NoticeProps {
  notice: NofitySystemModelRecords;
  onSeen: (notice: NofitySystemModelRecords) => void;
}

function Notice({ notice, onSeen }: NoticeProps) {
  const { id, title, content, createTime, looked } = notice;
  const heading = useRef<HTMLHeadingElement>(null);
  // An effect event calls the newest `onSeen` with the newest `notice` without being a dependency,
  // so a new object for the same notice doesn't start the watching over.
  const see = useEffectEvent(() => onSeen(notice));
  useEffect(() => {
    // Only 0 means unread, as for the dot below; a null is neither watched nor marked.
    if (looked !== 0) return;
    const observer = new IntersectionObserver(([entry]) => {
      if (!entry?.isIntersecting) return;
      // Stops before reporting, so that scrolling past again doesn't report the notice twice.
      observer.disconnect();
      see();
    });
    observer.observe(heading.current!);
    // For a notice that leaves the page, or turns out to be read, before it was seen.
    return () => observer.disconnect();
  }, [id, looked]);
  return (
    <article className="mt-10 rounded-6 bg-white px-16 pt-14">
      <h2 ref={heading} className="flex items-center justify-between gap-12 text-16 text-black">
        {title}
        {looked === 0 && <Badge isDot />}
      </h2>
      <p className="mt-8 text-14 leading-21 whitespace-pre-line">{content}</p>
      <footer className="mt-12 flex h-38 items-center justify-between border-t-[0.5px] border-line text-12 text-ink-faint">
        <span>查看详情</span>
        <time>{createTime}</time>
      </footer>
    </article>
  );
}

export const NotifySystemBinding = binding(NotifySystemPage, NotifySystemLogic);
