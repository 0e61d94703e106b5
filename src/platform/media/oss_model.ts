import { anyText, record } from "@/core/record";

/** A short-lived credential for one upload. */
export class OssModel extends record({
  region: anyText,
  bucket: anyText,
  accessKeyId: anyText,
  accessKeySecret: anyText,
  securityToken: anyText,
}) {}
