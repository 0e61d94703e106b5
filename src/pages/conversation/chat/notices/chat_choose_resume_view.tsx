/*
 * Lets a job seeker choose a resume file in a sheet. The sheet loads the files and shows them as a
 * choice, or a way to upload when there are none. What it closes with, a file or "upload", goes
 * back to showChooseResumePicker, which after an upload asks once more.
 */
import { Radio } from "@base-ui/react/radio";
import { RadioGroup } from "@base-ui/react/radio-group";
import { useState } from "react";
import { Loaded } from "@/core/loaded";
import { navigator } from "@/core/navigator";
import { LayerTitle, useLayer } from "@/core/navigator_hooks";
import type { ChatResumeModel } from "@/model/chat/chat_session_model";
import { granted } from "@/net/api_response";
import { ChatApi } from "@/net/apis/chat_api";
import { AppNavigator } from "@/routes/app_navigator";
import { LoadedView } from "@/widgets/loaded_view";
import { ResumeFile } from "@/widgets/resume_file";
import { BaseBottomWidget } from "@/widgets/sheets/base_bottom_widget";
import { ChoiceMark } from "@/widgets/velmora_choice";
import { VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";

/** One of the job seeker's resume files, or null. Who has none may upload one on the way. */
export async function showChooseResumePicker(): Promise<ChatResumeModel | null> {
  // Kept from before the sheet opens, to tell after the upload whether the user is still where the
  // question was asked.
  const { page } = navigator;
  const choice = await navigator.openSheet<ChatResumeModel | "upload">(<ChatChooseResumeView />);
  if (choice !== "upload") return choice;
  await AppNavigator.toResumeUpload();
  // Asked for anew, since the sheet's list is from before the upload. Without a file, or on
  // another page by now, the answer is null and no second sheet opens.
  const files = await granted(ChatApi.getResumeFileList());
  return files.length > 0 && navigator.page === page ? showChooseResumePicker() : null;
}

export function ChatChooseResumeView() {
  // Made in the initialiser, so that one Loaded serves the sheet for as long as it stands;
  // otherwise each render would make another.
  const [files] = useState(() => new Loaded(() => granted(ChatApi.getResumeFileList())));
  return (
    <BaseBottomWidget maxHeight={350} className="px-24 pt-25 pb-24">
      <LoadedView of={files}>{(files) => (files.length > 0 ? <Files files={files} /> : <NoFile />)}</LoadedView>
    </BaseBottomWidget>
  );
}

function Files({ files }: { files: ChatResumeModel[] }) {
  const layer = useLayer();
  // A place in the list, not an id. The first one exists, as this is drawn only for a list that
  // isn't empty.
  const [chosen, setChosen] = useState(0);
  return (
    <>
      <LayerTitle className="text-18 font-bold">选择你要发送的附件</LayerTitle>
      <RadioGroup
        aria-label="附件简历"
        value={chosen}
        onValueChange={setChosen}
        className="relative -mx-24 mt-10 min-h-0 flex-1 scrolls-y"
      >
        {files.map((file, index) => (
          <Radio.Root
            key={file.id}
            value={index}
            className="flex cursor-pointer items-center gap-12 px-24 py-10 presses-row"
          >
            <ChoiceMark isChosen={index === chosen} size={16} />
            <ResumeFile file={file} />
          </Radio.Root>
        ))}
      </RadioGroup>
      <VelmoraLongButton title="确定" className="mt-12" onPressed={() => layer.close(files[chosen])} />
    </>
  );
}

/** Leads to where a first file is uploaded. */
function NoFile() {
  // The button only closes the sheet with "upload"; the way to the upload page and back is left to
  // showChooseResumePicker, which still waits for the answer.
  const layer = useLayer();
  return (
    <div className="relative m-auto flex flex-col items-center text-ink-faint">
      <VelmoraImage source="assets/chat/chat_add_resume.svg" width={64} height={64} />
      <LayerTitle className="mt-14 text-16">
        <button type="button" className="font-bold presses-card" onClick={() => layer.close("upload")}>
          新增个人附件简历
        </button>
      </LayerTitle>
      <p className="mt-6 text-12">添加附件简历信息让 BOSS 更好地了解</p>
    </div>
  );
}
