/*
 * Draws the invoice form and its sheets. Field ties each input to one entry of the logic's typed
 * texts, while the amount and the number of orders are worked out from the chosen orders and can't
 * be typed. The kind of header decides which header field is shown and whether the optional
 * company details are offered. The footer button runs apply, which checks the form itself, so the
 * view never has to block it.
 */
import { ChevronDown } from "lucide-react";
import { observer } from "mobx-react-lite";
import type { ComponentProps } from "react";
import { navigator } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import type { InvoiceOrder } from "@/model/invoice";
import { HeaderType } from "@/shared/codes";
import { latin } from "@/shared/latin";
import { BottomBar } from "@/widgets/bottom_bar";
import { Fold } from "@/widgets/fold";
import { FormView } from "@/widgets/form_view";
import { Page } from "@/widgets/page";
import { Row } from "@/widgets/row";
import { BarButton } from "@/widgets/velmora_app_bar";
import { SwitchButton } from "@/widgets/velmora_choice";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { forEmail } from "@/widgets/velmora_text_field";
import { inYuan, sumOf } from "../money";
import { InvoiceApplyEditLogic } from "./invoice_apply_edit_logic";
import { InvoiceNotes } from "./invoice_notes";
import { OrderSheet } from "./order_sheet";

/**
 * The place in this list is the side of the switch: 0 is personal on the left, 1 is company on the
 * right. It is read both ways, so the order must match the two titles.
 */
const HEADER_TYPES = [HeaderType.personal, HeaderType.company];

export const InvoiceApplyEditView = observer(() => {
  const logic = useLogic(InvoiceApplyEditLogic);
  const { orders, headerType, isOfCompany, isMoreShown, apply } = logic;
  // The sheet gets the orders that are still in, not those the page was opened with. With five
  // orders of which two were left out, it offers three the next time, and the two can't be brought
  // back here.
  const chooseOrders = async () => {
    // A sheet closed without an answer gives no list, and the orders stay as they were.
    logic.orders = (await navigator.openSheet<readonly InvoiceOrder[]>(<OrderSheet orders={orders} />)) ?? orders;
  };
  // The two header fields have different keys, so a switch of the header type mounts a fresh input
  // instead of reusing the old one with another text. The optional fields keep their texts when
  // folded away, because those live in the logic.
  return (
    <Page
      title="开发票"
      appBar={{
        actions: <BarButton title="开票说明" isQuiet onTap={() => navigator.openSheet(<InvoiceNotes />)} />,
      }}
      className="px-24 pb-24"
      footer={
        <BottomBar>
          <VelmoraLongButton title="申请开票" onPressed={apply.run} />
        </BottomBar>
      }
    >
      <Row line="border-b border-ground" className="min-h-68 justify-between">
        <span className="text-16">抬头类型</span>
        <SwitchButton
          label="抬头类型"
          leftTitle="个人"
          rightTitle="企业"
          selectedIndex={HEADER_TYPES.indexOf(headerType)}
          onChanged={(index) => setter(logic, "headerType")(HEADER_TYPES[index]!)}
        />
      </Row>
      <FormView title="发票类型" value="增值税电子普通发票" />
      {isOfCompany ? (
        <Field key="company" field="companyHeader" title="发票抬头" hint="请填写公司名称" isNeeded />
      ) : (
        <Field key="person" field="personalHeader" title="发票抬头" hint="请填写个人真实姓名" isNeeded />
      )}
      <Field field="taxNumber" title="纳税人识别号" hint="请输入纳税人识别号" maxLength={30} filter={latin} isNeeded />
      <FormView title="发票内容" value="信息技术服务*网络招聘费" />
      <FormView title="开票金额" value={`${inYuan(sumOf(orders))}元`} />
      <Field {...forEmail} field="email" title="电子邮箱" hint="用于向您发送电子发票" isNeeded />
      <FormView title="包含订单数" value={`${orders.length}笔`} onTap={chooseOrders} />
      {isOfCompany && (
        <>
          <button
            type="button"
            aria-expanded={isMoreShown}
            className="mx-auto mt-16 mb-4 flex h-32 items-center gap-4 rounded-16 border border-[#D0D0D0] px-14 text-13 text-ink-soft"
            onClick={() => setter(logic, "isMoreShown")(!isMoreShown)}
          >
            更多选填项
            <ChevronDown className={`size-16 transition-transform ${isMoreShown ? "rotate-180" : ""}`} />
          </button>
          <Fold isOpen={isMoreShown}>
            <Field field="companyAddress" title="公司地址" hint="请填写公司注册地址" />
            <Field field="companyPhone" title="公司电话" hint="请填写公司注册电话" inputMode="tel" />
            <Field field="companyBank" title="开户银行" hint="请填写公司开户银行" />
            <Field
              field="companyBankAccount"
              title="银行账户"
              hint="请填写公司开户银行账号"
              inputMode="numeric"
              filter={latin}
            />
            <Field field="remark" title="备注说明" hint="请填写备注说明" />
          </Fold>
        </>
      )}
    </Page>
  );
});

/**
 * The value is taken out of the props since Field reads it from typed itself. Whatever else
 * FormView accepts can be passed on.
 */
interface FieldProps extends Omit<ComponentProps<typeof FormView>, "value"> {
  /**
   * Bound to the keys of typed, so a misspelt name fails to compile.
   */
  field: keyof InvoiceApplyEditLogic["typed"];
  isNeeded?: boolean;
}

/**
 * An observer of its own, so that typing redraws this field and not the whole form. The order of
 * the props matters: those before the spread are defaults a caller may override, as the tax number
 * does with 30 instead of 100 characters, while value and onChange come after it and can't be
 * replaced.
 */
const Field = observer(({ field, isNeeded = false, ...row }: FieldProps) => {
  const { typed } = useLogic(InvoiceApplyEditLogic);
  return (
    <FormView
      autoComplete="off"
      maxLength={100}
      {...row}
      isMissing={isNeeded && typed[field] === ""}
      value={typed[field]}
      onChange={setter(typed, field)}
    />
  );
});

export const InvoiceApplyEditBinding = binding(InvoiceApplyEditView, InvoiceApplyEditLogic);
