import { useState } from "react";
import { uploadResumeFile } from "@/actions/upload_resume_file";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_hooks";
import { Task } from "@/core/task";
import { Row } from "@/widgets/row";
import { TitledSheet } from "@/widgets/sheets/titled_sheet";

/** In place of the mini-program's page for resumes: what is uploaded there is among the user's files as well. */
export const openUploadStandIn = async () => void (await navigator.openSheet(<UploadStandIn />));

function UploadStandIn() {
  const layer = useLayer();
  const [upload] = useState(
    () =>
      new Task(async () => {
        if (await uploadResumeFile()) layer.close();
      }),
  );
  return (
    <TitledSheet title="微信小程序（模拟）" className="pb-20">
      <Row onTap={upload.run} className="justify-between py-14">
        <span className="text-15">选择聊天中的文件</span>
        <span className="text-12 text-ink-faint">上传后回到应用</span>
      </Row>
    </TitledSheet>
  );
}
