import type { Dignity } from "./account/world.ts";
import { createBackend } from "./app.ts";

export interface Envelope {
  code: number;
  msg: string;
  // biome-ignore lint/suspicious/noExplicitAny: tests look into whatever came back
  data: any;
}

/** A back end, one of its own unless a test has another, with the hands to call it. */
export function tryOut(backend = createBackend()) {
  const call = async (method: string, path: string, body?: unknown, token = ""): Promise<Envelope> => {
    const request = new Request(`http://localhost/vl-api${path}`, {
      method,
      headers: { Velmora: token },
      body: body === undefined ? undefined : JSON.stringify(body),
    });
    return (await backend.fetch(request)).json();
  };

  /** The newest code that arrived on a phone. */
  const codeOn = (phone: string) => backend.world.account.texts.find((text) => text.phone === phone)?.code ?? "";

  /** Signs in by SMS code; answers the token. */
  const signIn = async (phone: string, dignity: Dignity): Promise<string> => {
    backend.clock.advance(60_000);
    const { data } = await call("POST", "/login/phone", { client: "app", dignity, phone });
    const reply = await call("POST", "/login/checkcode", { encryptedData: data.v, smscode: codeOn(phone) });
    return reply.data;
  };

  return { ...backend, call, codeOn, signIn };
}
