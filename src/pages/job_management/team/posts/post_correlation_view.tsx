/*
 * Draws the company's posts and its address book as two tabs over one logic. The page takes the
 * posts and `Addresses` takes the addresses, each handing its paged list to a `PagedListView`.
 * Taps on a post, on an address's edit button or on the footer button go back to the logic, which
 * opens the next page.
 */
import { observer } from "mobx-react-lite";
import { DictionaryEnum, nameOf } from "@/common/dictionary_controller";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { PostManagerModelRecords } from "@/model/recruit_talent/post_manager_model";
import { MoneyType, PostStatus } from "@/shared/codes";
import { PartHeading } from "@/widgets/heading";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { Row } from "@/widgets/row";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { TeamCard } from "../team_card";
import { PostCorrelationLogic } from "./post_correlation_logic";

/**
 * A card shows the pay only for an open post; any other status, null included, reads as paused.
 * The ribbon falls back to a fixed title with `||`, so an empty string is replaced as well as
 * null.
 */
export const PostCorrelationPage = observer(() => {
  const { posts, toPost } = useLogic(PostCorrelationLogic);
  return (
    <Page title="职位相关" isGrey scrolls={false}>
      <Tabs>
        <TabRow titles={["当前在线职位", "地址库"]} />
        <TabPages swipes>
          <PagedListView list={posts} className="pt-4">
            {(post) => (
              <TeamCard
                avatar={post.avatar}
                title={post.postName}
                note={post.status === PostStatus.OPEN ? payOf(post) : "已暂停招聘"}
                ribbon={post.interiorPostStr || "人事专员"}
                facts={{ 发布人: post.hrName, 工作地址: post.address, 发布时间: post.createTime }}
                onTap={() => toPost(post)}
              />
            )}
          </PagedListView>
          <Addresses />
        </TabPages>
      </Tabs>
    </Page>
  );
});

/**
 * A minimum of 8 and a maximum of 12 with a null unit give "8-12K"; without a maximum it becomes
 * "8-K". Any other unit puts its name from the dictionary in place of the K. Negotiable pay is
 * tested first, so its bounds are not looked at.
 */
const payOf = ({ moneyType, minMoney, maxMoney, unit }: PostManagerModelRecords) =>
  moneyType === MoneyType.negotiable
    ? "面议"
    : `${minMoney ?? ""}-${maxMoney ?? ""}${unit === null ? "K" : nameOf(unit, DictionaryEnum.settlementUnit)}`;

/**
 * An observer of its own, so a change in the addresses can redraw this tab without the tab of
 * posts. The list sets `--foot` to zero for itself, and the footer adds that space under its
 * button instead. The default mark needs a `beDefault` of exactly 1.
 */
const Addresses = observer(() => {
  const { addresses, toAddress, toNewAddress } = useLogic(PostCorrelationLogic);
  return (
    <div className="flex min-h-0 flex-1 flex-col bg-white">
      <PagedListView
        list={addresses}
        header={
          <div className="pt-16 pb-4">
            <PartHeading>公司地址库</PartHeading>
          </div>
        }
        className="px-24 [--foot:0px]"
      >
        {(address) => (
          <Row className="gap-16 py-14">
            <div className="min-w-0 flex-1">
              <p className="flex items-center gap-8">
                <span className="truncate text-15">{address.corporationName}</span>
                {address.beDefault === 1 && (
                  <span className="shrink-0 rounded-4 bg-brand px-6 text-10 leading-16 text-white">默认</span>
                )}
              </p>
              <p className="mt-4 line-clamp-2 text-12 text-ink-faint">
                {address.mapDetails}
                {address.details}
              </p>
            </div>
            <button
              type="button"
              className="relative shrink-0 text-13 text-ink-soft before:absolute before:-inset-14"
              onClick={() => toAddress(address)}
            >
              编辑
            </button>
          </Row>
        )}
      </PagedListView>
      <footer className="shrink-0 px-24 pt-10 pb-[calc(12*var(--spacing)+var(--foot))]">
        <VelmoraLongButton title="新增地址" onPressed={toNewAddress} />
      </footer>
    </div>
  );
});

/**
 * Ties the page to the logic class that both tabs share.
 */
export const PostCorrelationBinding = binding(PostCorrelationPage, PostCorrelationLogic);
