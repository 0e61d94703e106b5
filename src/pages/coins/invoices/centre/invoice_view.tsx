/*
 * Shows the recharges that can still be invoiced, and lets some or all be chosen for an
 * application. The list, the choice and the step to the form belong to the logic; the view only
 * passes taps on. Cards and footer bar read the same chosen array, so a tap on a card updates
 * both. A notice above the list can be closed.
 */
import { observer } from "mobx-react-lite";
import { navigator } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { PartHeading } from "@/widgets/heading";
import { IconButton } from "@/widgets/icon_button";
import { Marquee } from "@/widgets/marquee";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { BarButton } from "@/widgets/velmora_app_bar";
import { VelmoraImage } from "@/widgets/velmora_image";
import { isIn, OrderBar, OrderCard } from "../order_choice";
import { InvoiceLogic } from "./invoice_logic";

/**
 * Drawn twice in a row within the marquee.
 */
const NOTICE = "目前平台仅支持开具电子发票，电子发票与纸质发票具有同等效力";

export const InvoicePage = observer(() => {
  const logic = useLogic(InvoiceLogic);
  // The methods are taken off the logic without their object, which works because it is made with
  // autoBind. toggleAll is a task, so its run is what the bar gets.
  const { chosen, orders, isAll, toggle, toggleAll, toApplyInvoicePage } = logic;
  return (
    <Page
      title="开票中心"
      isGrey
      appBar={{
        bgColor: "white",
        actions: (
          <BarButton title="开票记录" isQuiet onTap={() => navigator.open("/job_management/me/invoice_history")} />
        ),
      }}
      scrolls={false}
      footer={<OrderBar chosen={chosen} isAll={isAll} onAll={toggleAll.run} onApply={toApplyInvoicePage} />}
    >
      {logic.isNoticeShown && <Notice onClose={() => setter(logic, "isNoticeShown")(false)} />}
      <PagedListView
        list={orders}
        header={
          <div className="pt-16 pb-12">
            <PartHeading>可开票充值订单</PartHeading>
            <p className="mt-6 text-12 leading-18 text-ink-faint">
              发出的面试红包不计入开票金额，退回后恢复。开票后再用这些岚豆发红包，发票可能作废。
            </p>
          </div>
        }
        className="px-12"
      >
        {(order) => <OrderCard order={order} isChosen={isIn(chosen, order)} onTap={() => toggle(order)} />}
      </PagedListView>
    </Page>
  );
});

/**
 * Without whitespace-pre the two spaces between the copies would collapse into one. Closing sets a
 * flag in the logic, so the notice stays away as long as that logic lives.
 */
const Notice = ({ onClose }: { onClose: () => void }) => (
  <div className="flex shrink-0 items-center bg-[#FFF8E5] pl-12 text-12 text-ink-soft">
    <Marquee>
      <span className="whitespace-pre">{`${NOTICE}  ${NOTICE}`}</span>
    </Marquee>
    <IconButton label="关闭提示" className="h-36" onTap={onClose}>
      <VelmoraImage source="assets/images/close1.svg" width={14} height={14} />
    </IconButton>
  </div>
);

export const InvoiceBinding = binding(InvoicePage, InvoiceLogic);
