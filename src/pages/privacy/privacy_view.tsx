/*
 * Shows a grid of buttons, one for each document about personal data, and opens the chosen one by
 * its title and address. The list is put together anew on each render from the current
 * environment, so the page keeps no state.
 */
import { binding } from "@/core/navigator_hooks";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { Page } from "@/widgets/page";
import { SourceType, VelmoraImage } from "@/widgets/velmora_image";

/** The documents about personal data. */
const documents = () => {
  // Three documents lie under webHost, while the address of the face agreement is configured as a
  // whole. Reading this inside the function picks up the environment that is current at the time
  // of the render.
  const { webHost, faceAgreementUrl } = EnvConfig.current;
  return [
    { title: "个人信息清单", icon: "privacy_icon_1_personal_info", url: `${webHost}/static/ysxy.html` },
    { title: "三方共享清单", icon: "privacy_icon_2_shared_info", url: `${webHost}/static/gxqd.html` },
    { title: "权限列表", icon: "privacy_icon_3_permission", url: `${webHost}/static/qxlb.html` },
    { title: "人脸验证服务协议", icon: "privacy_icon_4_face", url: faceAgreementUrl },
  ];
};

/**
 * The title is also the React key and goes along to the detail page, so no two documents may share
 * one.
 */
export const PrivacyPage = () => (
  <Page title="隐私规则" isGrey appBar={{ titleColor: "var(--color-ink)", backColor: "var(--color-ink)" }}>
    <div className="grid grid-cols-2 gap-20 p-50">
      {documents().map(({ title, icon, url }) => (
        <button
          key={title}
          type="button"
          className="flex h-78 flex-col items-center justify-center gap-6 rounded-8 text-14 whitespace-nowrap presses-row"
          onClick={() => RecruiterNavigator.toPrivacyDetail(title, url)}
        >
          <VelmoraImage
            source={`assets/image_recruit/${icon}.png`}
            sourceType={SourceType.IMAGE}
            width={30}
            height={34}
          />
          {title}
        </button>
      ))}
    </div>
  </Page>
);

export const PrivacyBinding = binding(PrivacyPage);
