/*
 * Draws one invoice like a sheet of paper, with its state, its facts and its orders. The same
 * Paper serves for what the history knew and for the loaded invoice, so it has to cope with fields
 * that are still null. Fact decides by the type of its value whether a row appears, and the
 * callers steer that by passing null, false or an empty string. Pulling to refresh loads the
 * invoice again.
 */
import { observer } from "mobx-react-lite";
import { CommonUtils } from "@/actions/common_utils";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { InvoiceDetailModel, InvoiceOrder } from "@/model/invoice";
import { HeaderType } from "@/shared/codes";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { PartHeading } from "@/widgets/heading";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { VelmoraRefresh } from "@/widgets/velmora_refresh";
import { InvoiceState } from "../invoice_state";
import { inYuan, sumOf } from "../money";
import { LeftOut } from "../order_choice";
import { InvoiceDetailLogic } from "./invoice_detail_logic";

export const InvoiceDetailPage = observer(() => {
  // The name invoice is the loader here; inside LoadedView the callback's parameter of the same
  // name is the loaded model.
  const { invoice, known } = useLogic(InvoiceDetailLogic);
  return (
    <Page title="发票详情" isGrey scrolls={false}>
      <VelmoraRefresh onRefresh={invoice.load} className="flex flex-col px-12 pt-8 pb-24">
        <LoadedView of={invoice} isLive known={<Paper invoice={known} />}>
          {(invoice) => <Paper invoice={invoice} />}
        </LoadedView>
      </VelmoraRefresh>
    </Page>
  );
});

/** Holes along an edge, as of a sheet that was torn off. */
const torn = (edge: "top" | "bottom") => ({
  background: `radial-gradient(circle at ${edge}, var(--color-ground) 45%, white 50%) center / calc(14 * var(--spacing)) 100%`,
});

/** Laid out like an invoice on paper. What it lacks is left out. */
const Paper = ({ invoice }: { invoice: InvoiceDetailModel }) => {
  // Anything but personal is laid out as a company's invoice, including a type that isn't known.
  const isOfCompany = invoice.headerType !== HeaderType.personal;
  // These four fall back to an empty string, so a company sees their rows even when blank. An
  // empty invoice code is turned into null instead, and its row goes.
  const { companyAddress, companyPhone, companyBank, companyBankAccount, orderList } = invoice;
  // An amount of 0 is still shown, as only null is tested for. The tax number becomes false for a
  // person, which drops its row. An order list that is null or empty drops the whole section with
  // its heading.
  return (
    <article>
      <div className="h-7" style={torn("top")} />
      <div className="bg-white px-20 pt-16 pb-12">
        <header className="relative flex items-center justify-center pb-16">
          <h2 className="border-b-3 border-double border-[#A8572F] px-16 pb-6 text-20 font-medium tracking-[0.2em] text-[#A8572F]">
            电子发票
          </h2>
          <span className="absolute top-4 right-0">
            <InvoiceState status={invoice.status} refusedFor={invoice.refusedFor} />
          </span>
        </header>
        <dl>
          <Fact title="未通过原因" value={invoice.refusedFor} />
          <Fact title="发票号码" value={invoice.invoiceNumber} canCopy />
          <Fact title="发票代码" value={invoice.invoiceCode || null} canCopy />
          <Fact title="发票类型" value={isOfCompany ? "企业" : "个人"} />
          <Fact title="发票抬头" value={invoice.headerContent} />
          <Fact title="纳税人识别号" value={isOfCompany && invoice.taxpayerIdentificationNumber} />
          <Fact title="发票金额" value={invoice.amount !== null && `${inYuan(invoice.amount)}元`} />
          <Fact title="发票内容" value={invoice.content} />
          <Fact title="电子邮箱" value={invoice.email} />
        </dl>
        {isOfCompany && (
          <section className="pt-20">
            <PartHeading>更多信息</PartHeading>
            <dl className="pt-4">
              <Fact title="公司地址" value={companyAddress ?? ""} />
              <Fact title="公司电话" value={companyPhone ?? ""} />
              <Fact title="开户银行" value={companyBank ?? ""} />
              <Fact title="银行账号" value={companyBankAccount ?? ""} />
            </dl>
          </section>
        )}
        {orderList && orderList.length > 0 && (
          <section className="pt-20">
            <PartHeading>订单信息</PartHeading>
            {orderList.map((order) => (
              <OrderLine key={order.id} order={order} />
            ))}
          </section>
        )}
      </div>
      <div className="h-7" style={torn("bottom")} />
    </article>
  );
};

interface FactProps {
  title: string;
  /**
   * Null and false both mean no row; false is allowed so that callers can write a condition with
   * && in place.
   */
  value: string | null | false;
  canCopy?: boolean;
}

/**
 * The test is for a string and not for truth: "" gives a row with a title and no value, while null
 * or false make the component return false, which React draws as nothing. The button's label
 * includes the title, as in 复制发票号码, to tell several copy buttons apart. Its before element widens
 * the area that can be tapped, and it isn't printed.
 */
const Fact = ({ title, value, canCopy = false }: FactProps) =>
  typeof value === "string" && (
    <div className="flex min-h-44 items-center gap-16 border-line py-8 text-14 not-last:border-b-[0.5px]">
      <dt className="shrink-0 text-ink-faint">{title}</dt>
      <dd className="ml-auto flex min-w-0 items-center text-right">
        {value}
        {canCopy && (
          <button
            type="button"
            aria-label={`复制${title}`}
            className="relative shrink-0 pl-10 text-[#FB9233] before:absolute before:-inset-y-12 before:-right-8 before:left-0 print:hidden"
            onClick={() => CommonUtils.copyText(value)}
          >
            复制
          </button>
        )}
      </dd>
    </div>
  );

/**
 * The price goes through sumOf with a list of one, so a line is reckoned by the same rule as the
 * form's total. The min-w-0 lets a long title shrink and be cut off instead of pushing the price
 * out.
 */
const OrderLine = ({ order }: { order: InvoiceOrder }) => (
  <div className="flex items-center justify-between gap-16 border-line py-12 not-last:border-b-[0.5px]">
    <span className="min-w-0">
      <span className="block truncate text-15">{order.title}</span>
      <span className="mt-4 block text-12 text-ink-faint">
        {DateTimeUtils.getYYYYMMDDHHmm(order.createTime)}
        <LeftOut order={order} />
      </span>
    </span>
    <span className="shrink-0 text-15 font-medium">¥{inYuan(sumOf([order]))}</span>
  </div>
);

/**
 * LoadedView and Paper get their data through this pairing, as useLogic looks the logic up.
 */
export const InvoiceDetailBinding = binding(InvoiceDetailPage, InvoiceDetailLogic);
