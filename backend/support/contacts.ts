import { ours, type Sentence, say } from "../../src/shared/sentence.ts";
import { isInvented } from "../invented.ts";
import type { Backend } from "../kit.ts";
import { SERVICE_PHONE } from "../reference/areas.ts";
import { serviceCode } from "../storage/service_code.ts";

/** What stands in the sample for a number of one's own. */
const NOBODYS_PHONE = "400-000-0000";

/** The customer service's number; empty where the operator has left none. */
export const servicePhone = ({ world }: Pick<Backend, "world">): string =>
  SERVICE_PHONE === NOBODYS_PHONE && !isInvented(world) ? "" : SERVICE_PHONE;

/** Whom to turn to, after "请联系客服". It is never empty, as services for text messages refuse such values. */
export const serviceIn = (backend: Pick<Backend, "world">): Sentence => ours(servicePhone(backend)) || say`人员`;

/** Where "我的客服" leads; empty is what the operator hasn't left. */
export const contactsOf = async (backend: Backend) => ({
  phone: servicePhone(backend),
  wechatQrCode: await serviceCode(backend),
});

export async function hasContacts(backend: Backend): Promise<boolean> {
  const { phone, wechatQrCode } = await contactsOf(backend);
  return phone !== "" || wechatQrCode !== "";
}
