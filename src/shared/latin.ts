import { legible } from "./as_seen.ts";

/** What is written in Latin letters and digits, without what Chinese keyboards and autofill make of it: spaces, "＠" and "。". */
export const latin = (typed: string) => legible(typed.normalize("NFKC")).replace(/\s/g, "").replaceAll("。", ".");

const matches = (form: RegExp) => (typed: string) => form.test(latin(typed));

/** A mainland mobile number: eleven digits under one of the operators' prefixes. */
export const matchPhone = matches(/^(13\d|14[5-9]|15[0-35-9]|16[25-7]|17[0-8]|18\d|19\d)\d{8}$/);
const matchWechatId = matches(/^[a-zA-Z][a-zA-Z0-9_-]{5,19}$/);
/** People are found there by their mobile number, too, and many know no other ID of theirs. */
export const matchWechat = (typed: string) => matchWechatId(typed) || matchPhone(typed);
export const matchEmail = matches(/^\w+([-+.]\w+)*@\w+([-.]\w+)*\.\w+([-.]\w+)*$/);
