/*
 * Shows the company's name and its licence, lets the picture be chosen and sends it. The picture
 * lives in the form of UploadLicenseLogic: chooseLicense puts it there and submit reads it from
 * there, so the page passes nothing between them. Whether the user founds, mends or joins decides
 * which head and which ways back are drawn.
 */
import { observer } from "mobx-react-lite";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { SampleLicenseDialog } from "@/widgets/dialogs/notice_dialogs";
import { PartHeading } from "@/widgets/heading";
import { Page } from "@/widgets/page";
import { SourceType, VelmoraImage } from "@/widgets/velmora_image";
import { quietLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import { Notes, ProofHead } from "../flow_parts";
import { UploadLicenseLogic } from "./upload_license_logic";

export const UploadLicensePage = observer(() => {
  // Kept whole because its methods are handed to the buttons without a call; they keep their
  // object since the logic binds them itself.
  const logic = useLogic(UploadLicenseLogic);
  // Who mends gets no arrow in the bar, only the button 上一步, and that only if canGoBack holds.
  // With one cause of refusal there is no way back at all; with two the button appears.
  const { isMending, isJoining, canGoBack } = logic;
  // An empty string means no picture yet: the button 提交 is off and the background from the assets
  // is drawn. An address switches the source type to NETIMAGE too, and both must change together.
  const { businessLicense } = logic.form.values;
  return (
    <Page
      title="上传营业执照"
      appBar={{ isBack: !isMending }}
      footer={
        <>
          {isMending && canGoBack && <VelmoraLongButton {...quietLook} title="上一步" onPressed={logic.previous} />}
          <VelmoraLongButton title="提交" enabled={!!businessLicense} onPressed={logic.submit} />
        </>
      }
    >
      <div className="px-24 pt-8">
        {!isJoining && <ProofHead isSecond isMending={isMending} />}
        <div className="pt-16 pb-20">
          <PartHeading>公司全称</PartHeading>
          <p className="mt-8 text-14 text-ink-soft">{find(ProfileController).userInfo?.corporationName}</p>
        </div>
        <div className="flex items-center justify-between">
          <PartHeading>上传营业执照</PartHeading>
          <button
            type="button"
            className="relative text-13 text-brand before:absolute before:-inset-12"
            onClick={() => navigator.openDialog(<SampleLicenseDialog />)}
          >
            查看示例
          </button>
        </div>
        <button
          type="button"
          aria-label={businessLicense ? "更换营业执照" : "上传营业执照"}
          className="mt-12 flex h-210 w-full overflow-hidden rounded-12 bg-ground"
          onClick={logic.chooseLicense.run}
        >
          <VelmoraImage
            source={businessLicense || "assets/images/business_license_bg.png"}
            sourceType={businessLicense ? SourceType.NETIMAGE : SourceType.IMAGE}
            className="size-full"
          />
        </button>
      </div>
      <Notes
        lines={[
          "拍摄与所填公司全称一致的营业执照并上传；",
          "营业执照信息与公章必须清晰可见；",
          "如上传复印件/彩印件，请加盖公司公章；",
          "如有其他疑问请咨询客服。",
        ]}
      />
    </Page>
  );
});

export const UploadLicenseBinding = binding(UploadLicensePage, UploadLicenseLogic);
