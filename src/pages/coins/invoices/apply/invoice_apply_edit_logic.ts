/*
 * Keeps the state of the invoice form and sends the application. The orders come with the page's
 * args and may be narrowed later. Both the check and the sending read the same request, which is
 * built anew from what is typed, so what was checked is what goes out. After success the page is
 * finished with true.
 */
import { makeAutoObservable, observableRef } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import type { InvoiceOrder } from "@/model/invoice";
import { granted } from "@/net/api_response";
import { InvoiceApi, type InvoiceRequest } from "@/net/apis/invoice_api";
import { once } from "@/net/idempotency";
import { HeaderType } from "@/shared/codes";
import { RegExpUtils } from "@/texts/regexp_utils";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { sumOf } from "../money";

/** Asks for one invoice over the chosen recharges. */
export class InvoiceApplyEditLogic implements Logic {
  page!: PageOf<"/job_management/me/invoice_apply">;
  headerType = HeaderType.personal;
  isMoreShown = false;
  /** All that is typed: what the other kind of header needs stays meanwhile. */
  readonly typed = {
    personalHeader: "",
    companyHeader: "",
    taxNumber: "",
    email: "",
    companyAddress: "",
    companyPhone: "",
    companyBank: "",
    companyBankAccount: "",
    remark: "",
  };
  /**
   * Null means that nothing was left out, and the orders of the page's args count.
   */
  private narrowed: readonly InvoiceOrder[] | null = null;
  /**
   * Wrapped one time for each form, so repeated presses go through the same wrapper.
   */
  private readonly send = once(InvoiceApi.applyInvoice);

  /**
   * The check comes first and stops at one message. If the sending fails, the await throws, so
   * neither the success toast nor the closing is reached and the form stays as typed.
   */
  readonly apply = new Task(async () => {
    const mistake = this.validate();
    if (mistake) return VelmoraToast.show(mistake);
    await VelmoraLoading.during(granted(this.send(this.request))); // told also to who has left
    VelmoraToast.show("开票申请已提交");
    navigator.finish(this.page, true);
  });

  constructor() {
    // The private names must be given as type arguments to be listed here. With observableRef a
    // new array is noticed, but not a change inside it.
    makeAutoObservable<this, "narrowed" | "send">(
      this,
      { page: false, narrowed: observableRef, send: false },
      { autoBind: true },
    );
  }

  get orders(): readonly InvoiceOrder[] {
    return this.narrowed ?? this.page.args.orders;
  }
  set orders(orders) {
    this.narrowed = orders;
  }

  get isOfCompany(): boolean {
    return this.headerType === HeaderType.company;
  }

  /** What keeps the form from being sent. */
  private validate(): string | null {
    // These are trimmed, so a header of spaces only counts as empty. The tax number is demanded
    // for persons as well.
    const { headerContent, taxpayerIdentificationNumber, email } = this.request;
    if (!headerContent) return "请输入发票抬头";
    if (!taxpayerIdentificationNumber) return "请输入纳税人识别号";
    if (!email) return "请输入电子邮箱";
    return RegExpUtils.matchEmail(email) ? null : "请输入正确的电子邮箱";
  }

  private get request(): InvoiceRequest {
    const { typed, orders, headerType, isOfCompany } = this;
    const { companyAddress, companyBank, companyBankAccount, companyPhone, remark } = typed;
    // Orders with the ids 7 and 9 are sent as "7,9". Company details typed before a switch to
    // personal stay in typed but aren't sent.
    return {
      amount: sumOf(orders),
      email: typed.email.trim(),
      headerContent: (isOfCompany ? typed.companyHeader : typed.personalHeader).trim(),
      headerType,
      orderIds: orders.map(({ id }) => id).join(),
      taxpayerIdentificationNumber: typed.taxNumber.trim(),
      ...(isOfCompany && { companyAddress, companyBank, companyBankAccount, companyPhone, remark }),
    };
  }

  onBack(): boolean {
    // Nothing is trimmed here, so even one space counts as typed. A changed header type or fewer
    // orders don't count. While the application is being sent, the user may leave unasked.
    const isUntouched = Object.values(this.typed).every((text) => text === "");
    return isUntouched || this.apply.pending || VelmoraDialog.askToLeave(this.page);
  }
}
