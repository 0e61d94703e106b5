/*
 * Fetches the credential for uploads and reads it into an `OssModel`.
 */
import { OssModel } from "@/platform/media/oss_model";
import { get, read } from "../operation";

export const CommonApi = {
  aliYunOssCredential: () => get("/aliyun/upload/credential", undefined, read(OssModel)),
};
