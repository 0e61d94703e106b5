/*
 * Draws the recharges and the coin movements, together on one page with tabs or each on a page of
 * its own. The pages share the same two parts, which take their lists from CoinRecordsLogic and
 * turn each record into an Entry. The logic words the titles and decides whether a recharge can
 * still be paid for.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { PagedList } from "@/core/paged_list";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { Arrow, Row } from "@/widgets/row";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { boughtIn, CoinRecordsLogic, causeOf, waysToPay } from "./coin_records_logic";

/** Both lists, for job seekers. */
export const PropBuyListPage = () => (
  <Page title="明细" isGrey scrolls={false}>
    <Tabs>
      <TabRow titles={["购买记录", "岚豆消费记录"]} isStretched hasBar className="border-b border-line" />
      <TabPages swipes>
        <Recharges />
        <Movements />
      </TabPages>
    </Tabs>
  </Page>
);

export const PropBuyRecordPage = () => (
  <Page title="购买记录" isGrey scrolls={false}>
    <Recharges />
  </Page>
);

export const PropBuyConsumePage = () => (
  <Page title="岚豆明细" isGrey scrolls={false}>
    <Movements />
  </Page>
);

/**
 * The sign is fixed to plus here, so a refunded order reads +30 and tells of the refund in its
 * title. An order with status 0 gets a tap that leads to its payment.
 */
const Recharges = observer(() => (
  <Records list={useLogic(CoinRecordsLogic).recharges}>
    {(one) => <Entry title={boughtIn(one)} time={one.createTime} amount={one.dou} isIn onTap={waysToPay(one)} />}
  </Records>
));

/**
 * The titles must stand in the order of the logic's lists (all, in, out), as tab and list are
 * matched by position.
 */
const Movements = observer(() => (
  <Tabs>
    <TabRow titles={["全部", "已获取", "已使用"]} look="chips" fontSize={14} className="px-16" />
    <TabPages>
      {useLogic(CoinRecordsLogic).movements.map((list, direction) => (
        <Records key={direction} list={list}>
          {(one) => (
            <Entry title={causeOf(one)} about={one.remark} time={one.createTime} amount={one.num} isIn={one.isIn} />
          )}
        </Records>
      ))}
    </TabPages>
  </Tabs>
));

/**
 * The comma after T keeps the type parameter from being read as a tag in a TSX file.
 */
const Records = <T,>({ list, children }: { list: PagedList<T>; children: (row: T) => ReactNode }) => (
  <PagedListView list={list} isLive className="px-16">
    {children}
  </PagedListView>
);

interface EntryProps {
  title?: string | null;
  about?: string | null;
  time: string | null;
  amount: number | null;
  isIn: boolean;
  /** Goes on with what hasn't moved anything yet. */
  onTap?: () => void;
}

/**
 * With a tap there is an arrow in place of the amount, as an unpaid order hasn't moved any coins.
 * Otherwise the sign comes from isIn, and a missing amount reads 0.
 */
const Entry = ({ title, about, time, amount, isIn, onTap }: EntryProps) => (
  <Row onTap={onTap} margin={16} className="min-h-72 py-12">
    <div className="min-w-0 flex-1">
      <h2 className="min-h-22 text-16">{title}</h2>
      {about && <p className="mt-2 text-14 text-ink-soft">{about}</p>}
      <p className="mt-4 text-14 text-ink-faint">{DateTimeUtils.getYYYYMMDDHHmmss(time)}</p>
    </div>
    {onTap ? (
      <Arrow />
    ) : (
      <span className={`ml-12 text-18 ${isIn ? "text-brand" : "text-ink-soft"}`}>
        {isIn ? "+" : "-"}
        {amount ?? 0}
      </span>
    )}
  </Row>
);

/**
 * The three bindings differ in the page alone; the logic class is the same.
 */
export const PropBuyConsumeBinding = binding(PropBuyConsumePage, CoinRecordsLogic);

export const PropBuyListBinding = binding(PropBuyListPage, CoinRecordsLogic);

export const PropBuyRecordBinding = binding(PropBuyRecordPage, CoinRecordsLogic);
