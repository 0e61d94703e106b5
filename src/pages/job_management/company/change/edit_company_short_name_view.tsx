/*
 * Lets a recruiter ask for another short name, with the steps for printing, signing and
 * photographing the declaration. The typed name and the address of the uploaded picture live in
 * CompanyChangeLogic, which checks both on saving, sends them, and closes the page after an alert
 * has been answered.
 */
import { Download } from "lucide-react";
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { PartHeading } from "@/widgets/heading";
import { Page } from "@/widgets/page";
import { TextLine } from "@/widgets/text_box";
import { BarButton } from "@/widgets/velmora_app_bar";
import { PictureTile } from "../picture_tile";
import { CompanyChangeLogic, LONGEST_NAME } from "./company_change_logic";
import { PastRequest } from "./past_request";

export const JMEditCompanyShortNameView = observer(() => {
  const logic = useLogic(CompanyChangeLogic);
  // The wish follows the typing through choose. A cleared field stays empty and does not fall back
  // to the earlier name, since even an empty choice counts as chosen. A name the page was opened
  // with is cut to LONGEST_NAME: of 12 characters the first 10 are shown, the same limit the input
  // has.
  const { wish, annexUrl } = logic;
  return (
    <Page
      title="变更企业简称"
      appBar={{ actions: <BarButton title="保存" onTap={logic.save.run} /> }}
      className="px-24 pb-24"
    >
      <div className="pt-16">
        <p className="text-12 text-ink-faint">企业简称</p>
        <TextLine
          aria-label="企业简称"
          placeholder="请输入企业简称"
          autoFocus={false}
          maxLength={LONGEST_NAME}
          value={wish.value}
          onChange={(name) => logic.choose(name)}
        />
      </div>
      <PastRequest />
      <div className="pt-30 pb-16">
        <PartHeading>请按照要求完成品牌变更</PartHeading>
      </div>
      <ol className="space-y-16 text-14">
        <li className="flex items-center justify-between">
          1.请下载平台提供的申请书模版
          <button
            type="button"
            className="relative flex h-32 items-center gap-4 rounded-6 bg-brand/8 px-12 text-13 text-brand before:absolute before:-inset-6"
            onClick={() => void logic.downloadTemplateFile.run()}
          >
            <Download className="size-16" strokeWidth={1.8} />
            下载模版
          </button>
        </li>
        <li>2.将模版打印后手写完善信息</li>
        <li>3.将完善后的模版拍照并上传</li>
      </ol>
      <div className="pt-16">
        <PictureTile address={annexUrl} onTap={logic.uploadChangeImage.run} />
      </div>
      <div className="pt-30 text-13 leading-20 text-ink-faint">
        <h4 className="pb-4 text-14">注意事项</h4>
        <p>1、请不要上传电子文档版/扫描版/截屏版申请证书</p>
        <p>2、申请书需要加盖公司公章或人事章，落款日期在15日以内</p>
      </div>
    </Page>
  );
});

/**
 * This page shares its logic class with those for logo and industry; the page's name selects the
 * short name there.
 */
export const JMEditCompanyShortNameBinding = binding(JMEditCompanyShortNameView, CompanyChangeLogic);
