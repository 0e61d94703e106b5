import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { binding, useLogic } from "@/core/navigator_hooks";
import { kinds } from "@/pages/props/cards";
import { PartHeading } from "@/widgets/heading";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { AmountsView } from "../amounts_view";
import { BalancePayLogic } from "./balance_pay_logic";

export const BalancePayPage = observer(() => {
  const { page, total, discount, count, deduction, needPay, amounts, pay } = useLogic(BalancePayLogic);
  const { model, buyNum, propType, postName } = page.args;
  const { title, amount } = kinds[propType];
  const goods = model.relation?.[0];
  const deducted = (text: string) => <Line title="岚豆抵扣">{text}</Line>;
  return (
    <Page
      isGrey
      className="space-y-12 px-12 pb-20"
      footer={<VelmoraLongButton title={needPay > 0 ? "充值并支付" : "确认支付"} height={46} onPressed={pay.run} />}
    >
      <section className="rounded-12 bg-white p-16">
        <PartHeading>确认支付</PartHeading>
        <Line
          title={
            <>
              {goods?.card?.propName ?? title}
              {amount(goods)}
            </>
          }
        >
          {model.currentPrice ?? 0}岚豆
        </Line>
        <Line title="购买数量">* {buyNum}</Line>
        {postName && <Line title="曝光职位">{postName}</Line>}
        <Line title="总金额">{total}岚豆</Line>
        {discount > 0 && (
          <Line title="优惠折扣">
            <s>{discount}岚豆</s>
          </Line>
        )}
        <div className="flex flex-col">
          <LoadedView of={count} isPart waiting={deducted("")}>
            {() => deducted(`${deduction}岚豆`)}
          </LoadedView>
        </div>
        {needPay > 0 && (
          <Line title="还需支付">
            <b className="font-medium text-brand">{needPay}岚豆</b>
          </Line>
        )}
      </section>
      {needPay > 0 && <AmountsView of={amounts} title="选择充值金额" />}
    </Page>
  );
});

const Line = ({ title, children }: { title: ReactNode; children: ReactNode }) => (
  <div className="mt-16 flex justify-between gap-12">
    <span className="shrink-0 text-ink-soft">{title}</span>
    <span className="min-w-0 truncate">{children}</span>
  </div>
);

export const BalancePayBinding = binding(BalancePayPage, BalancePayLogic);
