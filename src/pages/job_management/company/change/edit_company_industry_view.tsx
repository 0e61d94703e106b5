/*
 * Lets a recruiter ask for another industry, backed by a signed declaration. The chosen industry
 * and the uploaded declaration are kept in CompanyChangeLogic, and saving there insists on both,
 * first the industry and then the declaration. The form's template lies as a picture behind the
 * two buttons that upload and download it.
 */
import { Camera, Download, type LucideIcon } from "lucide-react";
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { FormView } from "@/widgets/form_view";
import { Page } from "@/widgets/page";
import { BarButton } from "@/widgets/velmora_app_bar";
import { SourceType, VelmoraImage } from "@/widgets/velmora_image";
import { CompanyChangeLogic } from "./company_change_logic";
import { PastRequest } from "./past_request";
import { templateUrl } from "./template";

export const JMEditCompanyIndustryView = observer(() => {
  // A wish has two halves: the field below shows its name, while saving sends its value, the
  // industry's code.
  const { wish, save, onTapChooseBusiness, uploadChangeImage, downloadTemplateFile } = useLogic(CompanyChangeLogic);
  return (
    <Page
      title="变更行业"
      appBar={{ actions: <BarButton title="保存" onTap={save.run} /> }}
      className="px-24 pb-24 text-12 leading-18 text-ink-faint"
    >
      <FormView title="行业" hint="请选择变更后的行业" value={wish.name} onTap={onTapChooseBusiness.run} />
      <PastRequest />
      <div className="relative mt-24 mb-16 flex aspect-[0.7575] flex-col items-center justify-center gap-24 overflow-hidden rounded-8 border border-line">
        <VelmoraImage
          source={templateUrl()}
          sourceType={SourceType.NETIMAGE}
          fit="cover"
          className="absolute! inset-0"
        />
        <TemplateButton icon={Camera} title="上传变更声明" onTap={uploadChangeImage.run} />
        <TemplateButton icon={Download} title="下载模版" onTap={downloadTemplateFile.run} />
      </div>
      <p>1.请下载平台提供的申请书模版，打印后手写完善信息，拍照上传即可；</p>
      <p>2.请不要上传电子文档版/扫描版/截屏版申请书;</p>
      <p>3.申请书需要加盖公司公章或人事章，落款日期在15日以内。</p>
    </Page>
  );
});

/**
 * The wrapper around onTap drops the click event, which would otherwise reach a task's run as its
 * argument. The button is positioned relative so that it is painted above the template, which
 * fills the box absolutely.
 */
const TemplateButton = ({ icon: Icon, title, onTap }: { icon: LucideIcon; title: string; onTap: () => void }) => (
  <button
    type="button"
    className="relative flex h-59 w-156 items-center justify-center gap-8 rounded-8 bg-black/50 text-14 text-white"
    onClick={() => onTap()}
  >
    <Icon className="size-20" strokeWidth={1.6} />
    {title}
  </button>
);

export const JMEditCompanyIndustryBinding = binding(JMEditCompanyIndustryView, CompanyChangeLogic);
