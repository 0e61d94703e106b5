import { uploadResumeFile } from "@/actions/upload_resume_file";
import { AppController } from "@/controller/app_controller";
import { ProfileController } from "@/controller/profile_controller";
import { plainText } from "@/core/json";
import type { Logic, PageOf } from "@/core/layer";
import { find } from "@/core/navigator";
import { Task } from "@/core/task";
import { EnvConfig } from "@/globalconfig/environments/env_config";

/** Two ways for a resume to come in: a file of this phone, or one that lies in WeChat. */
export class ResumeUploadController implements Logic {
  page!: PageOf<"/jobhunter/me/resume_upload">;

  readonly uploadFile = new Task(async (ask) => {
    if (await ask(uploadResumeFile())) this.page.close();
  });

  /** The file comes by way of the server. */
  readonly jumpToWeiChatMiniProgram = new Task(async () => {
    const wechat = await AppController.wechatApi;
    const { wechatMiniName, wechatMiniUploadPath } = EnvConfig.current;
    const userId = plainText(find(ProfileController).userInfo?.userId ?? "");
    await wechat.openMiniProgram(wechatMiniName, `${wechatMiniUploadPath}?userId = ${userId}`);
  });
}
