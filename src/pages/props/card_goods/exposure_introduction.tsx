/*
 * Introduces the exposure card and opens a tutorial sheet on a tap. The card passed in travels
 * from the introduction to the sheet, where it only feeds the sample of the first step. What the
 * card promises is worded in one function, which gives an empty string for a missing card or an
 * exposure of 0, so callers can put something else in its place.
 */
import { Eye, type LucideIcon, MessageCircleMore, TrendingUp } from "lucide-react";
import type { ReactNode } from "react";
import { navigator } from "@/core/navigator";
import type { PropPayInfoModelRelationCard } from "@/model/props/prop_pay_info_model";
import { PartHeading } from "@/widgets/heading";
import { Arrow, Row } from "@/widgets/row";
import { TitledSheet } from "@/widgets/sheets/titled_sheet";
import { percentSeen } from "@/widgets/unit";
import { VelmoraImage } from "@/widgets/velmora_image";

/**
 * Fixed texts that take nothing from the card, unlike the chat card's rules with their number of
 * days.
 */
export const exposureRules = [
  "为保证效果，至道具使用结束前，此职位将无法编辑；",
  "不同城市/职位实际曝光量，随竞争情况会有所差异；",
  "人才收到您投递简历或交换电话/微信的请求后，仍可选择发送另外两项请求形式；",
  "道具价格根据购买档位、行业、地区、职类等因素产生波动，最终价格以购买前平台显示为准；",
  "该产品属于数字化商品，不支持七天无理由退款，详情请参看使用过程的注意事项；",
  "如有问题，请联系 我的客服。",
];

/**
 * Allows null and undefined, so that a card looked up through optional links can be passed on as
 * it is.
 */
type Card = PropPayInfoModelRelationCard | null | undefined;

/** How many will see the post. The server promises it only where it knows. */
export const promised = (card: Card) => (card?.exposure ? `预计${card.exposure}+曝光` : "");

/** `card` is the first on sale, for the example. */
export const ExposureIntroduction = ({ isForPost, card }: { isForPost: boolean; card: Card }) => (
  <section className="overflow-hidden rounded-12 bg-white px-16">
    <div className="flex items-center justify-between gap-12 py-10">
      <div>
        <h2 className="text-22 font-semibold">曝光卡</h2>
        <p className="mt-8 text-13 leading-20 text-ink-soft">
          更多触达符合条件的人才，{isForPost ? "购买成功" : "使用"}后，将从次日0点生效
        </p>
      </div>
      <VelmoraImage source="assets/image_recruit/icon_prop_exposure1.svg" width={99} height={110} />
    </div>
    <Row
      margin={16}
      line="border-t-[0.5px] border-line"
      className="h-44 justify-between"
      onTap={() => void navigator.openSheet(<Tutorial card={card} />)}
    >
      查看详情
      <Arrow />
    </Row>
  </section>
);

/**
 * Three steps from buying to the effect, each with a sample. The first sample shows the promise:
 * an exposure of 500 gives "预计500+曝光". Without one the text is empty and the card's name takes its
 * place; this needs || because ?? would keep the empty string.
 */
const Tutorial = ({ card }: { card: Card }) => (
  <TitledSheet title="曝光卡使用教程" height={percentSeen(75)} className="pt-8 pb-24">
    <div className="flex justify-around rounded-12 bg-linear-to-r from-[#FFF0F0] to-[#FFF9EF] py-20">
      <Gain icon={TrendingUp}>职位优先展示</Gain>
      <Gain icon={Eye}>更多人才查看</Gain>
      <Gain icon={MessageCircleMore}>更多人才沟通</Gain>
    </div>
    <div className="mt-20 mb-4">
      <PartHeading>使用教程</PartHeading>
    </div>
    <ol>
      <Step at={1} title="购买曝光卡" text="选择合适的套餐，用岚豆支付">
        <Sample title={promised(card) || "曝光卡"} end="共 3 天" />
      </Step>
      <Step at={2} title="选择曝光职位" text="购买时选择，或在“我的道具”中点击“去使用”后选择">
        <Sample title="产品经理" end="更换职位" />
      </Step>
      <Step at={3} title="次日0点自动生效" text="在“我的道具”的“使用中”查看曝光效果">
        <Sample title="曝光卡" end="使用中" />
      </Step>
    </ol>
  </TitledSheet>
);

/**
 * The icon is renamed with a capital, since JSX takes a lowercase tag for an HTML element and
 * wouldn't render the component.
 */
const Gain = ({ icon: Icon, children }: { icon: LucideIcon; children: string }) => (
  <span className="flex flex-col items-center gap-8 text-12">
    <span className="flex size-44 items-center justify-center rounded-full bg-white text-brand">
      <Icon className="size-22" strokeWidth={1.6} />
    </span>
    {children}
  </span>
);

/**
 * The number in the circle is the one passed as `at`, not counted from the list, so adding or
 * moving a step means renumbering the others. Title and text stay readable for a screen reader,
 * while the sample below them is hidden from it.
 */
const Step = ({ at, title, text, children }: { at: number; title: string; text: string; children: ReactNode }) => (
  <li className="mt-12 flex gap-12 rounded-12 bg-ground p-14">
    <span className="flex size-20 shrink-0 items-center justify-center rounded-full bg-brand-gradient text-12 text-white">
      {at}
    </span>
    <div className="min-w-0 flex-1">
      <h4 className="font-medium">{title}</h4>
      <p className="mt-4 text-12 text-ink-soft">{text}</p>
      {children}
    </div>
  </li>
);

/** What the step looks like in the app. */
const Sample = ({ title, end }: { title: string; end: string }) => (
  <div
    aria-hidden="true"
    className="mt-10 flex h-40 items-center justify-between rounded-8 border border-brand/40 bg-white px-12 text-13"
  >
    {title}
    <span className="text-12 text-brand">{end}</span>
  </div>
);
