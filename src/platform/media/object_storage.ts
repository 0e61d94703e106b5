import { serverNow } from "@/core/server_time";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import type { OssModel } from "@/platform/media/oss_model";
import { connectionLost, HttpError, isGatewayError, transport } from "@/platform/network/transport";
import { typeOf } from "@/shared/uploads";
import type { Transfer } from "./transfer";

export const UPLOAD_FAILED = "上传失败，请稍后再试";

/** Uploads a file to the object storage; resolves to its address. */
export async function putObject(file: File, key: string, credential: OssModel, transfer: Transfer): Promise<string> {
  const address = `${EnvConfig.current.ossHost}/${key}`;
  // In the order and spelling in which they are signed.
  const headers = {
    "content-type": file.type || typeOf(key) || "application/octet-stream",
    "x-oss-content-sha256": "UNSIGNED-PAYLOAD",
    "x-oss-date": new Date(serverNow()).toISOString().replace(/[-:]|\.\d+/g, ""),
    "x-oss-security-token": credential.securityToken ?? "",
  };
  const request = new Request(address, {
    method: "PUT",
    headers: { ...headers, authorization: await authorization(key, headers, credential) },
    body: file,
    signal: transfer.signal,
  });
  const response = await transport.fetch(request, transfer.sent).catch(async () => {
    if (transfer.isCancelled) throw new HttpError("unknown", "");
    // The phone may have moved or changed it meanwhile: then no other try helps.
    await file
      .slice(0, 1)
      .arrayBuffer()
      .catch(() => {
        throw new HttpError("unknown", "文件无法读取，请重新选择");
      });
    throw connectionLost();
  });
  if (response.ok) return address;
  if (isGatewayError(response)) throw connectionLost();
  const refusal = await response.json().catch(() => null); // a proxy answers with HTML
  const reason = refusal?.msg || (response.status === 413 ? "文件过大，请换一个较小的" : UPLOAD_FAILED);
  // "server" errors are retried.
  throw new HttpError(response.status >= 500 ? "server" : "unknown", reason);
}

/** The storage service's request signature, version 4. */
async function authorization(
  key: string,
  headers: { "x-oss-date": string },
  { region, bucket, accessKeyId, accessKeySecret }: OssModel,
): Promise<string> {
  if (!crypto.subtle || !accessKeySecret) return ""; // an unprotected page cannot sign; the local storage asks for the token alone
  const time = headers["x-oss-date"];
  const scope = [time.slice(0, 8), region?.replace(/^oss-/, "") ?? "", "oss", "aliyun_v4_request"];
  const lines = Object.entries(headers).map(([name, value]) => `${name}:${value}\n`);
  // The empty lines stand for the query, and for headers that need not be signed.
  const request = `PUT\n/${bucket}/${encodeURIComponent(key).replaceAll("%2F", "/")}\n\n${lines.join("")}\n\nUNSIGNED-PAYLOAD`;
  const digest = hex(await crypto.subtle.digest("SHA-256", bytes(request)));
  const text = ["OSS4-HMAC-SHA256", time, scope.join("/"), digest].join("\n");

  let signature = bytes(`aliyun_v4${accessKeySecret}`).buffer;
  for (const part of [...scope, text]) signature = await hmac(signature, part);
  return `OSS4-HMAC-SHA256 Credential=${accessKeyId}/${scope.join("/")},Signature=${hex(signature)}`;
}

async function hmac(secret: ArrayBuffer, text: string): Promise<ArrayBuffer> {
  const key = await crypto.subtle.importKey("raw", secret, { name: "HMAC", hash: "SHA-256" }, false, ["sign"]);
  return crypto.subtle.sign("HMAC", key, bytes(text));
}

const bytes = (text: string) => new TextEncoder().encode(text);
const hex = (buffer: ArrayBuffer) =>
  [...new Uint8Array(buffer)].map((byte) => byte.toString(16).padStart(2, "0")).join("");
