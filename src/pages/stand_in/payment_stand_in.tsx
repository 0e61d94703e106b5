/*
 * Shows a sheet that plays a payment service and resolves with how the payment ended. A tap either
 * closes the sheet at once or runs one shared task, which reports the ticket to the server, stores
 * it and then closes with the chosen ending. The stored tickets decide at each rendering whether
 * the choices appear or only the way back.
 */
import { useState } from "react";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_hooks";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { post } from "@/net/operation";
import type { PaymentAsked, PaymentEnding } from "@/platform/stand_in/stand_ins";
import { preferences } from "@/platform/storage/preferences";
import { Row } from "@/widgets/row";
import { TitledSheet } from "@/widgets/sheets/titled_sheet";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";

const SERVICES = {
  wechat: { title: "微信支付", color: "#07C160", lost: "付款后应用收不到结果", later: "应用得知已付款，一分钟后到账" },
  alipay: { title: "支付宝", color: "#1677FF", lost: "付款后应用收不到结果", later: "处理中，一分钟后到账" },
  appStore: { title: "App Store", color: "#007AFF", lost: "下次启动应用时才得知", later: "等待家长同意，一分钟后付款" },
} as const;

/** Paid for here, as the payment company remembers it: nobody pays for one order twice. */
const PAID = "paidOrdersKey";
/**
 * Read anew at each call, so an appended ticket joins the latest list; with nothing stored it is
 * empty.
 */
const paid = () => preferences.get(PAID, { read: (tickets) => tickets as string[] }) ?? [];

/** In place of a payment app; whoever leaves it has cancelled. */
export const askToPay = async (payment: PaymentAsked): Promise<PaymentEnding> =>
  (await navigator.openSheet<PaymentEnding>(<PaymentStandIn {...payment} />)) ?? "cancelled";

function PaymentStandIn({ service, amount, ticket }: PaymentAsked) {
  const layer = useLayer();
  const { title, color, lost, later } = SERVICES[service];
  const isPaid = ticket !== null && paid().includes(ticket);
  // The initializer keeps one task over all renderings, so the confirm button and the rows share
  // it.
  const [pay] = useState(
    () =>
      new Task(
        async (ask, ending: PaymentEnding) => {
          // Without a ticket there is nothing to report or remember: the sheet just closes with
          // the ending.
          if (ticket !== null) {
            // "paid" and "lost" send the same request, with `later` false; only the caller is told
            // something different.
            await ask(granted(post("/pay/notify", { ticket, later: ending === "later" })));
            // Comes after the request, so that one that throws neither marks the ticket as paid
            // nor closes the sheet.
            preferences.set(PAID, [...paid(), ticket]);
          }
          layer.close(ending);
        },
        { busy: "" },
      ),
  );
  // A failure skips the task: nothing is posted or stored, and the same ticket can be tried again.
  const rows = [
    ["付款失败", "", () => layer.close("failed")],
    ["结果丢失", lost, () => pay.run("lost")],
    ["稍后到账", later, () => pay.run("later")],
  ] as const;
  return (
    <TitledSheet title={`${title}（模拟）`} className="pb-20">
      <p className="pt-12 text-center text-14 text-ink-soft">汐岚职选 · 岚豆充值</p>
      <p className="pt-6 pb-24 text-center font-digits text-40 leading-48">
        <span className="text-24 font-bold">¥</span> {amount}
      </p>
      {isPaid ? (
        <>
          <p className="pb-20 text-center text-14 text-ink-soft">这笔订单已经付过款，不会重复扣款</p>
          <VelmoraLongButton
            title="返回商家"
            useGradient={false}
            bgColor={color}
            onPressed={() => layer.close("later")}
          />
        </>
      ) : (
        <>
          <VelmoraLongButton title="确认付款" useGradient={false} bgColor={color} onPressed={() => pay.run("paid")} />
          <div className="pt-8">
            {rows.map(([label, hint, onTap]) => (
              <Row key={label} onTap={onTap} className="justify-between py-14">
                <span className="text-15">{label}</span>
                <span className="text-12 text-ink-faint">{hint}</span>
              </Row>
            ))}
          </div>
        </>
      )}
    </TitledSheet>
  );
}
