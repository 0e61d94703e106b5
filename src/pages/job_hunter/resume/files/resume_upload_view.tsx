/*
 * Offers the ways of uploading a file as rows to tap. The page takes two tasks from
 * ResumeUploadController and hands their run functions to Way, which draws a row and knows nothing
 * of uploading. What follows a tap is therefore up to the controller.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { wechat } from "@/platform/wechat/wechat";
import { Page } from "@/widgets/page";
import { Arrow } from "@/widgets/row";
import { VelmoraImage } from "@/widgets/velmora_image";
import { ResumeUploadController } from "./resume_upload_controller";

interface WayProps {
  icon: string;
  title: string;
  subtitle: string;
  onTap: () => void;
}

export const ResumeUploadView = observer(() => {
  // The WeChat row is there only while wechat.hasMiniProgram holds; the row for phone files does
  // not depend on it.
  const { uploadFile, jumpToWeiChatMiniProgram } = useLogic(ResumeUploadController);
  return (
    <Page title="选择上传方式" isGrey className="px-12">
      {wechat.hasMiniProgram && (
        <Way icon="upload_wx" title="微信上传" subtitle="微信文件传输助手" onTap={jumpToWeiChatMiniProgram.run} />
      )}
      <Way icon="upload_phone" title="手机文件上传" subtitle="从手机文件管理中上传" onTap={uploadFile.run} />
    </Page>
  );
});

/**
 * The click event is kept from onTap, so a task's run is not handed an argument it was not meant
 * to get.
 */
const Way = ({ icon, title, subtitle, onTap }: WayProps) => (
  <button
    type="button"
    className="mt-10 flex w-full items-center gap-12 rounded-8 bg-white px-16 py-18 text-left presses-row"
    onClick={() => onTap()}
  >
    <VelmoraImage source={`assets/images/${icon}.svg`} width={36} height={36} />
    <span className="min-w-0 flex-1">
      <span className="block text-14 font-medium">{title}</span>
      <span className="mt-4 block text-11 text-ink-soft">{subtitle}</span>
    </span>
    <Arrow />
  </button>
);

export const ResumeUploadBinding = binding(ResumeUploadView, ResumeUploadController);
