import { makeAutoObservable, observableRef } from "mobx";
import { S } from "@/common/l10n";
import { StorageManager } from "@/common/storage";
import { SentCode } from "@/model/sent_code";
import { RegExpUtils } from "@/texts/regexp_utils";

const CODE_LASTS = 5 * 60_000;

/** The code that somebody is waiting for; none once it has expired, or when the role has changed since. */
export function awaitedCode(): SentCode | null {
  const sent = StorageManager.getSentCode();
  const age = Date.now() - (sent?.sentAt ?? 0);
  if (sent?.role === StorageManager.getChooseRole() && age >= 0 && age < CODE_LASTS) return sent;
  StorageManager.clearSentCode();
  return null;
}

/** Keeps that a code is on its way to a phone, for the page that takes it. */
export function awaitCode(page: string, phone: string, encryptedData = ""): SentCode {
  const sent = new SentCode({ page, phone, encryptedData, role: StorageManager.getChooseRole(), sentAt: Date.now() });
  StorageManager.saveSentCode(sent);
  return sent;
}

/**
 * A phone number and the code that was sent to it, with the one line that says what is wrong. Phones drop the page while
 * their user reads the message: a new one takes up where it was.
 */
export class PhoneCodeForm {
  phone = "";
  code = "";
  errorString: string | null = null;
  sent: SentCode | null = null;

  constructor(
    private readonly page: string,
    private readonly codeLength = 1,
    private readonly noPhone = S.current.login_error3,
  ) {
    makeAutoObservable<this, "page" | "codeLength" | "noPhone">(
      this,
      { sent: observableRef, page: false, codeLength: false, noPhone: false },
      { autoBind: true },
    );
    const sent = awaitedCode();
    if (sent?.page !== page) return;
    this.sent = sent;
    this.phone = sent.phone;
  }

  /** The confirm button is lit. */
  get isSend(): boolean {
    return RegExpUtils.matchPhone(this.phone) && this.code !== "";
  }

  setPhone(phone: string) {
    this.phone = phone;
    this.clearError();
  }

  setCode(code: string) {
    this.code = code;
    this.clearError();
  }

  clearError() {
    this.errorString = null;
  }

  /** What goes back to the server with the code. A code serves only the role in which it was asked for. */
  get encryptedData(): string {
    return this.sent?.role === StorageManager.getChooseRole() ? this.sent.encryptedData : "";
  }

  /** The code is on its way. */
  waitForCode(encryptedData: string) {
    this.sent = awaitCode(this.page, this.phone, encryptedData);
  }

  checkPhone(): boolean {
    this.errorString = this.phone === "" ? this.noPhone : null;
    if (this.phone !== "" && !RegExpUtils.matchPhone(this.phone)) this.errorString = S.current.login_error1;
    return this.errorString === null;
  }

  /** What is wrong with the phone number is said first. */
  checkCode(): boolean {
    if (this.code.length >= this.codeLength) return true;
    this.errorString ??= this.code === "" ? S.current.login_error4 : `请输入${this.codeLength}位数验证码`;
    return false;
  }

  check(): boolean {
    const isPhone = this.checkPhone();
    return this.checkCode() && isPhone;
  }
}
