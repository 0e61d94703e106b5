/*
 * Shows the resume files as cards that open on a tap and carry a button for further actions. The
 * cards and notices appear once the list is loaded. The upload button sits in the footer outside
 * of that and depends on hasRoom, so it is absent at the limit and before the first load.
 */
import { Ellipsis } from "lucide-react";
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { AppNavigator } from "@/routes/app_navigator";
import { IconButton } from "@/widgets/icon_button";
import { LoadedView } from "@/widgets/loaded_view";
import { ListNotice } from "@/widgets/no_data_widget";
import { Page } from "@/widgets/page";
import { ResumeFile } from "@/widgets/resume_file";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { ResumeManageController } from "./resume_manage_controller";

/**
 * The notice under the cards names the limit of three as fixed text, so it must change together
 * with the controller's MOST.
 */
export const ResumeManageView = observer(() => {
  // This files is the loader; inside LoadedView the same name means the loaded array.
  const { files, hasRoom, openFile, showActions } = useLogic(ResumeManageController);
  return (
    <Page
      title="管理附件"
      isGrey
      className="flex flex-col px-12 pb-12"
      footer={hasRoom && <VelmoraLongButton title="上传简历/作品集" onPressed={AppNavigator.toResumeUpload} />}
    >
      <LoadedView of={files}>
        {(files) => (
          <>
            {files.length === 0 && <ListNotice title="暂无附件简历" />}
            {files.map((file) => (
              <article key={file.id} className="relative mt-10 flex items-center gap-12 rounded-8 bg-white py-14 pl-16">
                <ResumeFile file={file} onTap={() => openFile(file)} />
                <IconButton label="更多" className="relative" onTap={() => void showActions.run(file)}>
                  <Ellipsis className="size-20 text-ink-faint" strokeWidth={1.6} />
                </IconButton>
              </article>
            ))}
            <p className={`text-center text-14 text-ink-faint ${files.length > 0 ? "mt-20" : "-mt-80"}`}>
              最多支持上传3个pdf、doc、docx附件简历
            </p>
          </>
        )}
      </LoadedView>
    </Page>
  );
});

export const ResumeManageBinding = binding(ResumeManageView, ResumeManageController);
