export const RegExpUtils = {
  /** A mainland mobile number: eleven digits under one of the operators' prefixes. */
  matchPhone: (text: string) => /^(13\d|14[5-9]|15[0-35-9]|166|17[0-8]|18\d|19\d)\d{8}$/.test(text),
  matchWechat: (text: string) => /^[a-zA-Z][a-zA-Z0-9_-]{5,19}$/.test(text),
  matchEmail: (text: string) => /^\w+([-+.]\w+)*@\w+([-.]\w+)*\.\w+([-.]\w+)*$/.test(text),
};
