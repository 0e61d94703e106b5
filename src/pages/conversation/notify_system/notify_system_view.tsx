import { observer } from "mobx-react-lite";
import { binding } from "@/core/layer";
import { useLogic } from "@/core/navigator_view";
import type { NofitySystemModelRecords } from "@/model/message/notify_system_model";
import { Badge } from "@/widgets/badge";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { NotifySystemLogic } from "./notify_system_logic";

export const NotifySystemPage = observer(() => {
  const { tabs } = useLogic(NotifySystemLogic);
  return (
    <Page title="系统通知" isGrey scrolls={false}>
      <Tabs>
        <TabRow titles={tabs.map(({ title }) => title)} look="red" fontSize={16} isStretched />
        <TabPages>
          {tabs.map(({ title, notices }) => (
            <PagedListView key={title} list={notices} className="px-14">
              {(notice) => <Notice notice={notice} />}
            </PagedListView>
          ))}
        </TabPages>
      </Tabs>
    </Page>
  );
});

const Notice = ({ notice: { title, content, createTime, looked } }: { notice: NofitySystemModelRecords }) => (
  <article className="mt-10 rounded-6 bg-white px-16 pt-14">
    <h2 className="flex items-center justify-between gap-12 text-16 text-black">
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

export const NotifySystemBinding = binding(NotifySystemPage, NotifySystemLogic);
