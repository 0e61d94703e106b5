/*
 * Lets the user leave orders out of an invoice. The choice lives in the sheet alone until it is
 * applied; then the sheet closes with the orders that remain.
 */
import { useState } from "react";
import { useLayer } from "@/core/navigator_hooks";
import type { InvoiceOrder } from "@/model/invoice";
import { TitledSheet } from "@/widgets/sheets/titled_sheet";
import { percentSeen } from "@/widgets/unit";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { isIn, OrderBar, OrderCard, toggled } from "../order_choice";

/** Leaves some of the orders out; hands back the others. */
export const OrderSheet = ({ orders }: { orders: readonly InvoiceOrder[] }) => {
  const layer = useLayer();
  // Starts with all orders chosen.
  const [chosen, setChosen] = useState(orders);
  // Comparing lengths is enough, as chosen holds nothing but orders from this list.
  const isAll = chosen.length === orders.length;
  // Filtering orders, rather than handing back chosen, keeps their original sequence however they
  // were tapped. An empty choice is refused and the sheet stays open.
  const take = () => {
    if (chosen.length === 0) VelmoraToast.show("请选择需要开发票的订单");
    else layer.close(orders.filter((order) => isIn(chosen, order)));
  };
  return (
    <TitledSheet
      title="包含发票订单"
      height={percentSeen(70)}
      className="bg-ground pt-12"
      footer={<OrderBar chosen={chosen} isAll={isAll} onAll={() => setChosen(isAll ? [] : orders)} onApply={take} />}
    >
      {orders.map((order) => (
        <OrderCard
          key={order.id}
          order={order}
          isChosen={isIn(chosen, order)}
          onTap={() => setChosen(toggled(chosen, order))}
        />
      ))}
    </TitledSheet>
  );
};
