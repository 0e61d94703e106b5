import type { Page } from "@/core/layer";
import { ChooseRoleBinding } from "@/pages/choose_role/choose_role_view";
import { BindPhoneBinding } from "@/pages/login/bind_phone/bind_phone_view";
import { LoginBinding } from "@/pages/login/login_view";
import { SplashBinding } from "@/pages/splash/splash_view";

/** The routes in the start script: keep them few and small. */
export class FirstPages {
  "/splash": Page = async () => SplashBinding;
  /** The phone number that it begins with. */
  "/login": Page<string | undefined> = async () => LoginBinding;
  /** Here because WeChat's answer serves once: nothing may fail behind it. */
  "/login/bind_phone": Page<{ wxEncryptedData: string | null }> = async () => BindPhoneBinding;
  "/choose_role": Page = async () => ChooseRoleBinding;
}
