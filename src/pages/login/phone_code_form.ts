import { makeAutoObservable } from "mobx";
import { S } from "@/generated/l10n";
import { RegExpUtils } from "@/utils/regexp_utils";

/** A phone number and the code that was sent to it, with the one line that says what is wrong. */
export class PhoneCodeForm {
  phone = "";
  code = "";
  errorString: string | null = null;

  constructor(private readonly codeLength = 1) {
    makeAutoObservable<this, "codeLength">(this, { codeLength: false }, { autoBind: true });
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

  checkPhone(): boolean {
    this.errorString = this.phone === "" ? S.current.login_error3 : null;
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
