/*
 * Lays out a page with a header, a row of tabs and the list of the chosen tab, all in one scroll.
 * The tab index picks the list, and at the start of a new day every list is refreshed, not just
 * the visible one.
 */
import { observer } from "mobx-react-lite";
import { type ReactNode, useEffect, useState } from "react";
import type { PagedList } from "@/core/paged_list";
import { onNewDay } from "@/core/town_time";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { TabRow, Tabs } from "@/widgets/tabs/tabs";

interface EffectPageProps<T> {
  title: string;
  /** One for each tab. */
  lists: Record<string, PagedList<T>>;
  /** Stands above the tabs, and scrolls with the rows. */
  header: ReactNode;
  children: (row: T) => ReactNode;
}

/** What a prop has done, and below it whom it has brought. */
export const EffectPage = observer(<T,>({ title, lists, header, children }: EffectPageProps<T>) => {
  const [index, setIndex] = useState(0);
  // The effect depends on the identity of the lists object, so a caller that builds a new one on
  // each render would subscribe anew each time.
  useEffect(
    () =>
      onNewDay(() => {
        for (const list of Object.values(lists)) void list.refreshSilently();
      }),
    [lists],
  );
  // Titles and lists come from the same record in the same order, so one index fits both. The
  // record needs at least one entry.
  return (
    <Page title={title} isGrey scrolls={false}>
      <Tabs index={index} onChanged={setIndex}>
        <PagedListView
          list={Object.values(lists)[index]!}
          header={
            <>
              <div className="space-y-12 px-12 pt-4">{header}</div>
              <TabRow
                titles={Object.keys(lists)}
                look="red"
                hasBar
                className="sticky! top-0 z-10 mt-8 mb-4 bg-ground"
              />
            </>
          }
        >
          {(row) => <div className="px-12 pb-10">{children(row)}</div>}
        </PagedListView>
      </Tabs>
    </Page>
  );
});
