/*
 * Checks the request that `putObject` builds, without a network. `expected` computes the signature
 * a second time, with Node's crypto and from the headers that were really sent, and is itself
 * first checked against a known result. `put` swaps `transport.fetch` for one that keeps the
 * request, so the tests can compare its authorization with their own.
 */
import { createHash, createHmac } from "node:crypto";
import { afterEach, expect, test, vi } from "vitest";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { OssModel } from "@/platform/media/oss_model";
import { transport } from "@/platform/network/transport";
import { putObject } from "./object_storage";
import { Transfer } from "./transfer";

const SECRET = "sk";
/**
 * Gives the raw digest, not hex, because each result serves as the key of the next call.
 */
const hmac = (key: string | Buffer, text: string) => createHmac("sha256", key).update(text).digest();

/** The signature that the service works out for what it has received. */
function expected(path: string, query: string, headers: Record<string, string>, region: string): string {
  const time = headers["x-oss-date"]!;
  // The authorization header is among those received but can't be part of what it signs, so only
  // these names count.
  const signed = Object.keys(headers).filter((name) => name === "content-type" || name.startsWith("x-oss-"));
  const lines = signed.sort().map((name) => `${name}:${headers[name]!.trim()}\n`);
  // The empty entry keeps its line although no additional signed headers are named; without it the
  // digest would differ.
  const request = ["PUT", path, query, lines.join(""), "", headers["x-oss-content-sha256"]].join("\n");
  const day = time.slice(0, 8);
  const digest = createHash("sha256").update(request).digest("hex");
  const text = `OSS4-HMAC-SHA256\n${time}\n${day}/${region}/oss/aliyun_v4_request\n${digest}`;
  // The key is narrowed step by step, by day, region, service and a closing word, in the same
  // order as in the scope line above.
  const key = hmac(hmac(hmac(hmac(`aliyun_v4${SECRET}`, day), region), "oss"), "aliyun_v4_request");
  return hmac(key, text).toString("hex");
}

async function put(credential: Partial<OssModel>): Promise<Request> {
  let sent: Request | undefined;
  const { fetch } = transport;
  transport.fetch = async (request) => {
    sent = request;
    // An empty Response has status 200, so `putObject` takes the upload as done and returns the
    // address.
    return new Response();
  };
  const file = new File(["voice"], "voice.m4a", { type: "audio/mp4" });
  const all = { bucket: "bucket", accessKeyId: "ak", accessKeySecret: SECRET, securityToken: "token", ...credential };
  const address = await putObject(file, "im/7/1-a.m4a", new OssModel(all), new Transfer());
  transport.fetch = fetch;
  expect(address).toBe(`${EnvConfig.current.ossHost}/im/7/1-a.m4a`);
  return sent!;
}

afterEach(() => vi.unstubAllGlobals());

test("the service finds the signature that it expects", async () => {
  // The service's own example.
  const example = {
    "content-type": "text/plain",
    "x-oss-content-sha256": "UNSIGNED-PAYLOAD",
    "x-oss-date": "20231217T034736Z",
    "x-oss-head1": "value",
    "x-oss-security-token": "token",
  };
  const query = "%2Bparam1=value3&%2Bparam2&%7Cparam1=value4&%7Cparam2&param1=value1&param2";
  expect(expected("/bucket/1234%2B-/123/1.txt", query, example, "cn-hangzhou")).toBe(
    "b94a3f999cf85bcdc00d332fbd3734ba03e48382c36fa4d5af5df817395bd9ea",
  );

  // Both spellings must give the same scope: `putObject` drops a leading "oss-", so
  // "oss-cn-beijing" is signed as "cn-beijing".
  for (const region of ["cn-beijing", "oss-cn-beijing"]) {
    const headers = Object.fromEntries((await put({ region })).headers);
    expect(headers).toMatchObject({ "content-type": "audio/mp4", "x-oss-security-token": "token" });
    expect(headers["x-oss-date"]).toMatch(/^\d{8}T\d{6}Z$/);
    const signature = expected("/bucket/im/7/1-a.m4a", "", headers, "cn-beijing");
    const scope = `${headers["x-oss-date"]!.slice(0, 8)}/cn-beijing/oss/aliyun_v4_request`;
    expect(headers.authorization).toBe(`OSS4-HMAC-SHA256 Credential=ak/${scope},Signature=${signature}`);
  }
});

test("a page that can't sign sends the token alone", async () => {
  // Without `subtle` the signing is skipped and the header stays empty. `getRandomValues` is bound
  // because it refuses to run on any object but the real `crypto`.
  vi.stubGlobal("crypto", { getRandomValues: crypto.getRandomValues.bind(crypto) });
  const { headers } = await put({ region: "local" });
  expect([headers.get("x-oss-security-token"), headers.get("authorization")]).toEqual(["token", ""]);
});
