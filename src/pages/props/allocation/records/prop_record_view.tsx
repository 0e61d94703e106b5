/*
 * Shows who got which cards, under a heading that names the current filter. The heading and the
 * filter button run the same task, which asks for a kind and restarts the list. The page observes
 * the logic, so a new filter changes the heading and the button's lit state without further
 * wiring.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { AssignRecordModelRecords } from "@/model/props/allocation_models";
import { FilterButton } from "@/widgets/filter/filter_button";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { cardKind, cards } from "../../cards";
import { PropRecordLogic } from "./prop_record_logic";

/**
 * The button counts as on for any filter but the first, the only one whose propType is null.
 */
export const PropRecordPage = observer(() => {
  const { filter, records, showPropType } = useLogic(PropRecordLogic);
  return (
    <Page title="道具分配" isGrey scrolls={false}>
      <div className="flex shrink-0 items-center justify-between pr-4 pl-16">
        <h2 className="min-w-0 flex-1">
          <button
            type="button"
            className="h-44 w-full text-left text-18 font-semibold"
            onClick={() => showPropType.run()}
          >
            {filter.title}
          </button>
        </h2>
        <FilterButton
          title="道具类型"
          icon="assets/image_recruit/communication_history_filter.png"
          isOn={filter.propType !== null}
          onTap={showPropType.run}
        />
      </div>
      <PagedListView list={records} className="px-12 pt-4">
        {(record) => <RecordCard record={record} />}
      </PagedListView>
    </Page>
  );
});

/**
 * One handing-out, with a row for each colleague who got something. Kinds that work for a post add
 * their days to the heading, so 3 days end it in "*3天" and missing days in "*0天"; other kinds show
 * their name alone. Rows are keyed by position, so the same name may occur twice, and a record
 * without users keeps just the table's head.
 */
const RecordCard = ({ record }: { record: AssignRecordModelRecords }) => (
  <article className="mb-10 overflow-hidden rounded-12 bg-white">
    <h3 className="bg-[#FFF3F3] py-10 text-center text-15 font-semibold">
      {cards[cardKind(record)].shortTitle}
      {cards[cardKind(record)].isForPost && `*${record.days ?? 0}天`}
    </h3>
    <table className="w-full table-fixed text-center text-14 [&_td]:px-16 [&_td]:py-6">
      <thead>
        <tr>
          <th className="pt-14 pb-6 font-semibold">同事</th>
          <th className="pt-14 pb-6 font-semibold">数量</th>
        </tr>
      </thead>
      <tbody>
        {record.users?.map(({ user, num }, index) => (
          <tr key={index}>
            <td>{user}</td>
            <td>{num}</td>
          </tr>
        ))}
      </tbody>
    </table>
    <p className="px-16 pt-8 pb-14 text-12 text-ink-faint">分配时间：{record.activationTime}</p>
  </article>
);

export const PropRecordBinding = binding(PropRecordPage, PropRecordLogic);
