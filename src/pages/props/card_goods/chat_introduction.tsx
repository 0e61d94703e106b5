/*
 * Explains the chat card with two illustrated steps and a heading for the goods that follow, and
 * supplies its small print. The pictures are fixed samples, so nothing here depends on the user or
 * on what is on sale. The one variable is the number of days in the rules: 7 is written as 7,
 * while null or undefined becomes 30.
 */
import { Search } from "lucide-react";
import type { ReactNode } from "react";
import { PartHeading } from "@/widgets/heading";
import { VelmoraImage } from "@/widgets/velmora_image";

/** What a chat card is good for; what follows tells how much of it there is. */
export const ChatIntroduction = () => (
  <>
    <Step title="1.完整人才库，搜索人才与企业">
      <div className="flex h-30 items-center gap-6 rounded-15 bg-ground px-12 text-12 text-ink-faint">
        <Search className="size-14" />
        产品经理
      </div>
      <Talent picture="f" facts="5年经验 · 本科 · 产品经理" />
      <Talent picture="m" facts="8年经验 · 硕士 · 产品总监" />
    </Step>
    <Step title="2.找到心仪人才后，即可畅聊">
      <Bubble className="ml-auto rounded-tr-2 bg-brand-gradient text-white">您好，想和您聊聊产品经理的机会</Bubble>
      <Bubble className="mt-10 rounded-tl-2 bg-ground">您好，很感兴趣，方便详细说说吗？</Bubble>
    </Step>
    <div className="mt-24 flex items-baseline gap-8">
      <PartHeading>畅聊权益</PartHeading>
      <span className="text-12 text-ink-faint">每次畅聊消耗1次权益</span>
    </div>
  </>
);

/** The small print, for cards that last so many days. */
export const chatRules = (days: number | null | undefined) => [
  "联系匿名人才消耗1次权益；",
  `激活后道具有效期为${days ?? 30}天  到期后剩余权益作废，过期未使用权益失效；`,
  "道具价格根据购买档位、行业、地区、职类等因素产生波动，最终价格以购买前平台显示为准；",
  "1岚豆等于1元人民币，岚豆充值可开具发票；",
  "该产品属于数字化商品，不支持七天无理由退款，详情请参看使用过程的注意事项；",
  "如有问题，请联系 我的客服。",
];

/**
 * The picture is hidden from screen readers, because its search field, people and messages are
 * mere samples that can't be used. The title stays readable and has to carry the meaning alone.
 */
const Step = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className="mb-16">
    <h2 className="text-14 text-ink-soft">{title}</h2>
    <div aria-hidden="true" className="mt-8 rounded-12 bg-white p-14 shadow-[0_2px_12px_rgb(244_47_47/0.06)]">
      {children}
    </div>
  </section>
);

/** Nobody to be recognised. */
const Talent = ({ picture, facts }: { picture: "f" | "m"; facts: string }) => (
  <div className="mt-10 flex items-center gap-10">
    <span className="flex size-32 items-center justify-center rounded-full bg-[#FFF0F0]">
      <VelmoraImage source={`assets/image_recruit/icon_sex_${picture}.svg`} width={14} height={14} />
    </span>
    <span>
      <span className="block h-8 w-48 rounded-4 bg-[#E8E8E8]" />
      <span className="mt-4 block text-11 text-ink-faint">{facts}</span>
    </span>
    <span className="ml-auto rounded-12 border border-brand/60 px-10 text-11 leading-22 text-brand">畅聊</span>
  </div>
);

/**
 * As wide as its text. The caller's classes choose the side and the colours: ml-auto pushes a
 * bubble to the right, as one's own message, and without it the bubble stays on the left as the
 * reply.
 */
const Bubble = ({ className, children }: { className: string; children: string }) => (
  <p className={`w-fit rounded-12 px-12 py-8 text-12 ${className}`}>{children}</p>
);
