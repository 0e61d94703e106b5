/*
 * Hands out the WeChat SDK through a static getter that finds the shared controller, and warns by
 * a toast when the phone has no connection.
 */
import { find } from "@/core/navigator";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { device } from "@/platform/device/device";
import { type Wechat, wechat } from "@/platform/wechat/wechat";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** WeChat's SDK, registered at the first use. */
export class AppController {
  private isRegistered = false;

  constructor() {
    this.checkNet();
  }

  static get wechatApi(): Promise<Wechat> {
    return find(AppController).getWechat();
  }

  checkNet(): boolean {
    const hasConnection = device.hasConnection();
    if (!hasConnection) VelmoraToast.show("请检查网络连接");
    return hasConnection;
  }

  private async getWechat(): Promise<Wechat> {
    this.checkNet();
    const { wechatAppId, wechatUniversalLink } = EnvConfig.current;
    // A false answer is kept as false, so the next call registers again; after a true one this
    // step is skipped.
    this.isRegistered ||= await wechat.register(wechatAppId, wechatUniversalLink);
    return wechat;
  }
}
