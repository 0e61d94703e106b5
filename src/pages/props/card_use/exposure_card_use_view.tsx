/*
 * Shows one exposure card with the post it is to work for, and puts it to use on confirmation. The
 * card comes with the page's arguments and stays the same, while the post belongs to the logic and
 * changes when the user picks another.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { binding, useLogic } from "@/core/navigator_hooks";
import { PartHeading } from "@/widgets/heading";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { CardPage, PostToShow } from "../card_goods/card_page";
import { cardKind, cards } from "../cards";
import { ExposureCardUseLogic } from "./exposure_card_use_logic";

export const ExposureCardUsePage = observer(() => {
  // The post may still be null here. The button works all the same, and the logic then answers
  // with a toast that asks for one.
  const { page, post, changePost, use } = useLogic(ExposureCardUseLogic);
  const { days, exposure, num } = page.args.card;
  const { title, goods } = cards[cardKind(page.args.card)];
  // A card with 3 days and an exposure of 500 reads “职选曝光卡-3天” and “+500曝光”. The double negation
  // keeps a bare 0 from being rendered when there is no exposure.
  return (
    <CardPage title={`使用${title}`} bar={<VelmoraLongButton title="确定" onPressed={use.run} />}>
      <section className="rounded-12 bg-white px-16 pt-16 pb-6">
        <PartHeading>使用岗位</PartHeading>
        <div className="border-b-[0.5px] border-line py-8">
          <PostToShow post={post} onChange={changePost.run} />
        </div>
        <dl>
          <Fact title={<b className="text-15 font-semibold text-ink">{`${goods.title}-${days ?? 0}天`}</b>}>
            {!!exposure && <span className="font-medium text-brand">+{exposure}曝光</span>}
          </Fact>
          <Fact title="消耗数量">1张</Fact>
          <Fact title="剩余数量">{num ?? 0}张</Fact>
        </dl>
      </section>
      <div className="px-4 pt-16 text-12 leading-20 text-ink-faint">
        <p>使用兑换后，您将获得对应的曝光量，帮助您更快找到心仪的人才</p>
        <h3 className="mt-16 text-13 font-medium text-ink-soft">使用说明</h3>
        <p className="mt-4">企业管理者可直接使用{title}进行兑换，也可以将道具分配给其他企业同事。</p>
        <p>
          企业版-{title}目前无过期时间限制与普通{title}功效相同。
        </p>
      </div>
    </CardPage>
  );
});

const Fact = ({ title, children }: { title: ReactNode; children: ReactNode }) => (
  <div className="flex min-h-40 items-center justify-between">
    <dt className="text-ink-soft">{title}</dt>
    <dd>{children}</dd>
  </div>
);

export const PropExposureUseBinding = binding(ExposureCardUsePage, ExposureCardUseLogic);
