/*
 * Tries out the list widgets on made-up rows: a paged list that can be long, empty or failing, a
 * chat history that grows upwards, and swipeable rows inside swipeable tabs. Each of the three
 * pages has a logic class that owns its PagedList objects, and the page fetches that logic with
 * useLogic and hands the lists to a view. The loaders invent their rows from the page number, so
 * no server is needed. The default export opens these pages and draws the empty and failed states
 * directly.
 */
import { makeAutoObservable } from "mobx";
import { observer } from "mobx-react-lite";
import { navigator } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { PagedList } from "@/core/paged_list";
import { pause } from "@/core/pause";
import { LeftOut } from "./filter/left_out";
import { HistoryView } from "./history_view";
import { EmptyList, FailedList, NoDataType, NoDataWidget } from "./no_data_widget";
import { OtherWork } from "./other_work";
import { Page } from "./page";
import { PagedListView } from "./paged_list_view";
import { Row } from "./row";
import { SwipeRow } from "./swipe_row";
import { TabPages, TabRow, Tabs } from "./tabs/tabs";
import { VelmoraImage } from "./velmora_image";
import { VelmoraLongButton } from "./velmora_long_button";
import { VelmoraToast } from "./velmora_toast";

export const title = "列表";

interface Entry {
  id: number;
  name: string;
}

class ListSampleLogic {
  pages = 3;
  size = 20;
  isFailing = false;
  chosen = 0;
  /**
   * The loader reads the fields above when it runs, not when the list is built, so one list can
   * serve all four buttons.
   */
  readonly list = new PagedList<Entry>(
    async (page) => {
      await pause(600);
      // A failure is returned as a value, not thrown. It is looked up after the pause, so a load
      // that is still waiting also sees a change of the flag.
      if (this.isFailing) return { failed: "网络连接失败" };
      // Ids run on across pages, since the list tells rows apart by them: with 20 to a page, page
      // 2 has ids 20 to 39, shown as 21 to 40.
      const rows = Array.from({ length: this.size }, (_, i) => ({
        id: (page - 1) * this.size + i,
        name: "前端工程师",
      }));
      // With three pages, page 3 is the last. With one page of size 0, the first answer is both
      // empty and last, which is the empty case.
      return { rows, last: page >= this.pages };
    },
    (row) => row.id,
  );

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
  }
}

const ListSamplePage = observer(() => {
  const logic = useLogic(ListSampleLogic);
  // The fields are set before the restart, because the loader takes its numbers from them. Leaving
  // out isFailing sets it back to false, so any other button ends the failing state.
  const show = (pages: number, size: number, isFailing = false) => {
    Object.assign(logic, { pages, size, isFailing });
    void logic.list.restart();
  };
  return (
    <Page title="列表" scrolls={false} isGrey>
      <PagedListView
        list={logic.list}
        header={
          <>
            <div className="bg-white p-16 text-ink-soft">这一块随列表一起滚动</div>
            <div className="sticky top-0 z-10 grid grid-cols-4 gap-8 bg-white px-16 py-8">
              <VelmoraLongButton title="三页" height={30} fontSize={13} onPressed={() => show(3, 20)} />
              <VelmoraLongButton title="一万条" height={30} fontSize={13} onPressed={() => show(1, 10_000)} />
              <VelmoraLongButton title="空" height={30} fontSize={13} onPressed={() => show(1, 0)} />
              <VelmoraLongButton title="失败" height={30} fontSize={13} onPressed={() => show(3, 20, true)} />
            </div>
          </>
        }
      >
        {({ id, name }) => (
          <button
            type="button"
            className="mx-12 mt-10 block w-351 rounded-8 bg-white p-12 text-left"
            onClick={() => {
              // Rows compare their id with this one to colour the name. As chosen starts at 0, the
              // first row is coloured before any tap.
              logic.chosen = id;
            }}
          >
            <div className="flex items-center gap-10">
              {VelmoraImage.userAvatar(`/storage/drawn/avatar/f${id % 40}.svg`, { width: 40, height: 40 })}
              <span className={`text-16 ${logic.chosen === id ? "text-brand" : ""}`}>
                {name} {id + 1}
              </span>
            </div>
            <div className="mt-8 flex gap-6 scrolls-x">
              {["五险一金", "双休", "年终奖", "带薪年假", "定期体检", "弹性工作", "股票期权", "餐补"].map((label) => (
                <span key={label} className="shrink-0 rounded-4 bg-ground px-8 py-4 text-12 text-ink-soft">
                  {label}
                </span>
              ))}
            </div>
          </button>
        )}
      </PagedListView>
    </Page>
  );
});

/**
 * The class given here has to be the one that the page asks useLogic for.
 */
const ListSampleBinding = binding(ListSamplePage, ListSampleLogic);

/** As a chat has it: 10,000 rows of many heights, the newest at the bottom. */
class HistorySampleLogic {
  readonly history = new PagedList<Entry>(
    async (page) => {
      await pause(300);
      // Page 1 starts at 9950 and holds ids up to 9999; page 200 starts at 0 and is the last. The
      // page size has to divide 10,000, or first would never be exactly 0.
      const first = 10_000 - page * 50;
      // Repeats the words 1 to 40 times to vary the heights: row 0 has them once, row 1 eight
      // times, row 6 three times, as 42 % 40 is 2.
      const rows = Array.from({ length: 50 }, (_, i) => ({ id: first + i, name: "好的。".repeat(1 + ((i * 7) % 40)) }));
      return { rows, last: first === 0 };
    },
    (row) => row.id,
    { newestLast: true },
  );
  /**
   * A negative id can't clash with the loaded ones, which start at 0, and it is how the page below
   * knows a message as the user's own.
   */
  readonly send = () => this.history.add({ id: -Date.now(), name: "新消息" });
}

const HistorySampleBinding = binding(() => {
  const { history, send } = useLogic(HistorySampleLogic);
  return (
    <Page title="聊天记录" scrolls={false} isGrey footer={<VelmoraLongButton title="发送" onPressed={send} />}>
      <HistoryView list={history} isOwn={({ id }) => id < 0}>
        {({ id, name }) => (
          <div className="px-16 py-8">
            <p className="w-fit max-w-240 rounded-8 bg-white p-10">
              {id} {name}
            </p>
          </div>
        )}
      </HistoryView>
    </Page>
  );
}, HistorySampleLogic);

/** Rows that are pulled aside, in tabs that are swiped too. */
class SwipeSampleLogic {
  /**
   * One list for each tab, with ids counted from 0 in each. Five pages of 20 make 100 rows, and
   * page 5 ends the list.
   */
  readonly lists = ["全部", "未读", "置顶"].map(
    (tab) =>
      new PagedList<Entry>(
        async (page) => ({
          rows: Array.from({ length: 20 }, (_, i) => ({ id: (page - 1) * 20 + i, name: `${tab}会话` })),
          last: page === 5,
        }),
        (row) => row.id,
      ),
  );
}

/**
 * The titles stand in the same order as the lists of the logic, since tabs and lists are matched
 * by place. Deleting maps the row itself to null and hands every other row back unchanged; rows
 * are compared as objects, not by id.
 */
const SwipeSampleBinding = binding(() => {
  const { lists } = useLogic(SwipeSampleLogic);
  return (
    <Page title="可以左滑的行" scrolls={false}>
      <Tabs>
        <TabRow titles={["全部", "未读", "置顶"]} hasBar isStretched />
        <TabPages swipes>
          {lists.map((list, at) => (
            <PagedListView key={at} list={list}>
              {(row) => (
                <SwipeRow
                  actions={[
                    { title: "置顶", color: "#FF9F0A", onTap: () => VelmoraToast.show(`置顶 ${row.id + 1}`) },
                    { title: "删除", onTap: () => list.update((other) => (other === row ? null : other)) },
                  ]}
                  className="px-24"
                >
                  <Row className="h-72 gap-12" onTap={() => VelmoraToast.show(`打开 ${row.id + 1}`)}>
                    {VelmoraImage.userAvatar(`/storage/drawn/avatar/f${row.id % 40}.svg`, { width: 44, height: 44 })}
                    {row.name} {row.id + 1}
                  </Row>
                </SwipeRow>
              )}
            </PagedListView>
          ))}
        </TabPages>
      </Tabs>
    </Page>
  );
}, SwipeSampleLogic);

/**
 * OtherWork gets a hand-made list of one flagged row, so it can be shown without loading anything.
 */
export default () => (
  <div className="flex flex-col gap-10">
    <VelmoraLongButton title="可以左滑的行" onPressed={() => navigator.openPage(SwipeSampleBinding)} />
    <VelmoraLongButton title="分页列表" onPressed={() => navigator.openPage(ListSampleBinding)} />
    <VelmoraLongButton title="向上生长的列表" onPressed={() => navigator.openPage(HistorySampleBinding)} />
    <NoDataWidget title="没有找到相关职位" type={NoDataType.NO_SEAERCH_DATA} />
    <EmptyList />
    <OtherWork list={{ rows: [{ otherWork: true }], notFound: null }} at={0}>
      以下还有相近职位
    </OtherWork>
    <LeftOut name="保洁" onClear={() => VelmoraToast.show("清除筛选")} />
    <FailedList onRetry={() => {}} />
  </div>
);
