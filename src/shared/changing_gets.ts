/** By these GETs too the server changes something, so that they carry an `Idempotency-Key`. */
export const CHANGING_GETS =
  /^\/(sms\/|user\/set\/(logoff|switchIdentity)|user\/(page\/rm|face\/checkFace)|activity\/assistance\/getAssistancePrize|company\/(createflow\/retrieve|colleague\/doApprove))|\/(removeById|rminvite)\b/;
