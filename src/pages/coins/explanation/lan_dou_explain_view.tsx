/*
 * Lists questions and answers about the coins, each on a card of its own. The answers are fixed
 * texts; only recruiters get the one about invoices, added at the end through ofRole.
 */
import { ofRole } from "@/controller/of_role";
import { binding } from "@/core/navigator_hooks";
import { Page } from "@/widgets/page";

const ANSWERS = [
  ["岚豆是什么?", "岚豆是汐岚职选平台专属的消费积分，用户需要充值获取，目前兑换比例为1元=1岚豆。"],
  ["岚豆如何使用？", "充值岚豆成功后，岚豆余额可以在道具商城直接购买道具和服务，也可以在具体服务提示中按照提示付费。"],
  ["岚豆是否存在过期说法？", "岚豆跟用户的账号绑定，不会过期。"],
] as const;
/** Recruiters ask for invoices in their mall. */
const INVOICES = [
  "岚豆是否可以开发票？",
  "通过平台正规渠道购买充值的岚豆是可以开具平台电子普通发票的，根据国家税务总局公告2015年第84号文，增值税电子普通发票的开票方和受票方需要纸质发票的，可以自行打印增值税电子普通发票的版式文件，其法律效力、基本用途、基本使用规定等与税务机关监制的增值税普通发票相同。",
] as const;

/**
 * The question is the key of its card, so no two questions may read the same.
 */
export const LanDouExplainPage = () => (
  <Page title="岚豆说明" isGrey className="space-y-12 px-12 pt-8 pb-20">
    {[...ANSWERS, ...ofRole({ jobSeeker: [], recruiter: [INVOICES] })].map(([question, answer]) => (
      <section key={question} className="rounded-12 bg-white p-16">
        <h2 className="text-18 font-semibold">{question}</h2>
        <p className="mt-8 text-13 leading-20 text-ink-faint">{answer}</p>
      </section>
    ))}
  </Page>
);

export const LanDouExplainBinding = binding(LanDouExplainPage);
