import { ChevronRight } from "lucide-react";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { device } from "@/platform/device/device";
import { AppNavigator } from "@/routes/app_navigator";
import { Page } from "@/widgets/page";
import { VelmoraImage } from "@/widgets/velmora_image";

/** The app's version, and the operator's agreements and licences. */
export const AboutPage = () => {
  const { agreementTitles, agreementUrls } = EnvConfig.current;
  return (
    <Page title="关于" scrolls={false}>
      <div className="flex flex-col items-center pt-40 pb-44">
        <VelmoraImage source="assets/images/logo.svg" width={72} height={72} fit="cover" />
        <p className="mt-10 text-14 text-ink-faint">v{device.version}</p>
      </div>
      <div className="no-scrollbar min-h-0 flex-1 overflow-y-auto overscroll-contain pb-[env(safe-area-inset-bottom,0px)]">
        {agreementTitles.map((title, at) => (
          <button
            key={title}
            type="button"
            className="block w-full px-24 active:bg-ground"
            onClick={() => AppNavigator.toAboutDetail(title, agreementUrls[at] ?? "")}
          >
            <span className="flex items-center justify-between border-b-[0.4px] border-line py-16 text-14 leading-[1.42]">
              {title}
              <ChevronRight className="-mr-4 size-16 text-ink-faint" />
            </span>
          </button>
        ))}
      </div>
    </Page>
  );
};
