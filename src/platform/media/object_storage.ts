import { EnvConfig } from "@/globalconfig/environments/env_config";
import type { OssModel } from "@/model/oss_model";
import { HttpError, transport } from "@/net/http_utils";
import type { Transfer } from "./transfer";

export const UPLOAD_FAILED = "上传失败，请稍后再试";

/** Puts a file under its key, signed as the storage service documents it, and resolves to its address. */
export async function putObject(file: File, key: string, credential: OssModel, transfer: Transfer): Promise<string> {
  const address = `${EnvConfig.current.ossHost}/${key}`;
  const type = file.type || "application/octet-stream";
  const date = new Date().toUTCString();
  const token = credential.securityToken ?? "";
  const signed = `PUT\n\n${type}\n${date}\nx-oss-date:${date}\nx-oss-security-token:${token}\n/${credential.bucket}/${key}`;
  const request = new Request(address, {
    method: "PUT",
    headers: {
      "Content-Type": type,
      "x-oss-date": date,
      "x-oss-security-token": token,
      Authorization: `OSS ${credential.accessKeyId}:${await sign(signed, credential.accessKeySecret ?? "")}`,
    },
    body: file,
    signal: transfer.signal,
  });
  const response = await transport.fetch(request, transfer.sent).catch(() => {
    throw new HttpError("connection", "网络连接失败，请检查网络");
  });
  if (response.ok) return address;
  const refusal = await response.json().catch(() => null);
  throw new HttpError("unknown", refusal?.msg || UPLOAD_FAILED);
}

async function sign(text: string, secret: string): Promise<string> {
  if (!crypto.subtle || !secret) return ""; // an unprotected page cannot sign; the local storage asks for the token alone
  const bytes = new TextEncoder();
  const key = await crypto.subtle.importKey("raw", bytes.encode(secret), { name: "HMAC", hash: "SHA-1" }, false, [
    "sign",
  ]);
  const signature = new Uint8Array(await crypto.subtle.sign("HMAC", key, bytes.encode(text)));
  return btoa(String.fromCharCode(...signature));
}
