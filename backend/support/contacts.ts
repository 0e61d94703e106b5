import type { Backend } from "../kit.ts";
import { SERVICE_PHONE } from "../reference/areas.ts";
import { serviceCode } from "../storage/service_code.ts";
import { isInvented } from "../world.ts";

/** What stands in the sample for a number of one's own. */
const NOBODYS_PHONE = "400-000-0000";

/** Where "我的客服" leads; empty is what the operator hasn't left. */
export const contactsOf = async (backend: Backend) => ({
  phone: SERVICE_PHONE === NOBODYS_PHONE && !isInvented(backend.world) ? "" : SERVICE_PHONE,
  wechatQrCode: await serviceCode(backend),
});

export async function hasContacts(backend: Backend): Promise<boolean> {
  const { phone, wechatQrCode } = await contactsOf(backend);
  return phone !== "" || wechatQrCode !== "";
}
