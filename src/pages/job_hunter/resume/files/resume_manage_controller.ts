/*
 * Holds the list of resume files and offers to open, rename or delete one. The list is loaded
 * again after a deletion and when the page is uncovered, and followOwnRecord is given the same
 * load while the page is open. Whether there is room follows from that list.
 */
import { CommonUtils } from "@/actions/common_utils";
import { followOwnRecord } from "@/controller/follow_own_record";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { Task } from "@/core/task";
import type { ChatResumeModel } from "@/model/chat/chat_session_model";
import { granted } from "@/net/api_response";
import { ChatApi } from "@/net/apis/chat_api";
import { AppNavigator } from "@/routes/app_navigator";
import { chooseAction } from "@/widgets/sheets/action_sheet";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";

const MOST = 3;

/** The resumes that the job seeker keeps as files. */
export class ResumeManageController implements Logic {
  page!: PageOf<"/jobhunter/me/resume_manage">;
  readonly files = new Loaded(() => granted(ChatApi.getResumeFileList()));

  onInit() {
    this.page.whileOpen(followOwnRecord(this.files.load));
  }

  /** One may have been added or renamed above. */
  onUncovered() {
    void this.files.load();
  }

  get hasRoom(): boolean {
    // No room is reported until the list is there. Two files leave room, three do not.
    return !!this.files.value && this.files.value.length < MOST;
  }

  openFile = ({ fileName, url }: ChatResumeModel) => CommonUtils.openResumeFile(fileName ?? "我的简历", url ?? "");

  readonly showActions = new Task(async (ask, file: ChatResumeModel) => {
    const action = await chooseAction(file.fileName ?? "我的简历", [
      ["rename", "重命名"],
      ["delete", "删除"],
    ]);
    // Not awaited: the list is renewed when the rename page uncovers this one.
    if (action === "rename") void AppNavigator.toResumeRename(file);
    if (action !== "delete") return;
    // A refused deletion throws here, so neither the toast nor the reload follows.
    await ask(VelmoraLoading.during(granted(ChatApi.deleteResume(file.id ?? 0))));
    VelmoraToast.show("删除成功");
    await this.files.load();
  });
}
