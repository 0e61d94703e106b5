import type { Pages, RouteTable } from "@/core/navigator";
import { ChooseRoleBinding } from "@/pages/choose_role/choose_role_binding";
import { BindPhoneBinding } from "@/pages/login/bind_phone/bind_phone_binding";
import { LoginBinding } from "@/pages/login/login_binding";
import { SplashBinding } from "@/pages/splash/splash_binding";

/** Small, and the first to be seen: part of the script that starts the app. */
export const firstPages = {
  "/splash": async () => SplashBinding,
  "/login": async () => LoginBinding,
  "/login/bind_phone": async () => BindPhoneBinding, // WeChat's answer serves once: nothing may fail behind it
  "/choose_role": async () => ChooseRoleBinding,
} satisfies Partial<RouteTable<Pages>>;
