/*
 * Draws the about page: the logo and version stay in place while the list of agreements below them
 * scrolls. A tap on a row hands its title and address to `AppNavigator`. Both come from the
 * current environment's configuration.
 */
import { binding } from "@/core/navigator_hooks";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { device } from "@/platform/device/device";
import { AppNavigator } from "@/routes/app_navigator";
import { NormalListItemWidget } from "@/widgets/list_items";
import { Page } from "@/widgets/page";
import { VelmoraImage } from "@/widgets/velmora_image";

/** The app's version, and the operator's agreements and licences. */
export const AboutPage = () => {
  // The two arrays belong together by position, so they must keep the same order. Titles also
  // serve as React keys and have to differ from each other.
  const { agreementTitles, agreementUrls } = EnvConfig.current;
  return (
    <Page title="关于" scrolls={false}>
      <div className="flex flex-col items-center pt-40 pb-44">
        <VelmoraImage source="assets/images/logo.svg" width={72} height={72} fit="cover" />
        <p className="mt-10 text-14 text-ink-faint">v{device.version}</p>
      </div>
      <div className="min-h-0 flex-1 scrolls-y">
        {agreementTitles.map((title, at) => (
          <NormalListItemWidget
            key={title}
            titleWidget={title}
            horizontalMargin={24}
            verticalSpace={16}
            onTap={() => AppNavigator.toAboutDetail(title, agreementUrls[at] ?? "")}
          />
        ))}
      </div>
    </Page>
  );
};

export const AboutBinding = binding(AboutPage);
