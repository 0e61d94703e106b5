import { TownTime } from "@/core/town_time";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { device } from "@/platform/device/device";
import { AppNavigator } from "@/routes/app_navigator";
import { quote } from "@/shared/sentence";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** What others have stored may lead anywhere. */
function webAddress(url: string): string | null {
  try {
    const { protocol, href } = new URL(url, EnvConfig.current.ossHost);
    return url && /^https?:$/.test(protocol) ? href : null;
  } catch {
    return null;
  }
}

export const CommonUtils = {
  openResumeFile(fileName: string, url: string) {
    const address = webAddress(url);
    if (address) void AppNavigator.toAboutDetail(quote(fileName, 14), address);
    else VelmoraToast.show("文件地址获取失败");
  },

  async copyText(text: string) {
    VelmoraToast.show((await device.copy(text)) ? "复制成功" : "复制失败");
  },

  /** The time beside a conversation or notice: of the day, yesterday, or the date. */
  timestampDecode(milliseconds: number | null): string {
    if (milliseconds === null) return "";
    const today = TownTime.today();
    const then = new TownTime(milliseconds);
    if (then.isSame("day", today)) return then.format("H:mm");
    if (then.isSame("day", today.add(-1, "day"))) return "昨天";
    return then.formatDay("M月D日");
  },

  /** The object key in a storage address; any other address comes back as it is. */
  removeOssPath(url: string): string {
    const base = `${EnvConfig.current.ossHost}/`;
    return url.startsWith(base) ? url.slice(base.length) : url;
  },
};
