/*
 * Edits the recruiter's displayed post. The text starts from the page's arguments, is checked when
 * saving is asked for, and goes to the server and the profile; the page closes only on success.
 */
import { makeAutoObservable } from "mobx";
import { saveDetail } from "@/actions/save_detail";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { find } from "@/core/navigator";
import { Task } from "@/core/task";
import { RecruiterApi } from "@/net/apis/recruiter_api";
import { loadedQuota } from "@/widgets/quota";
import { VelmoraToast } from "@/widgets/velmora_toast";

const MOST = 15;

/** The post under which talents see the recruiter. */
export class EditOutPostLogic implements Logic {
  page!: PageOf<"/job_management/me/setting/change_out_post">;
  outPost = "";
  isCloseTips = false;
  readonly quota = loadedQuota(RecruiterApi.changeInnerPostCount);

  readonly onTapDone = new Task(
    async () => {
      const { outPost } = this;
      if (outPost.trim() === "") return VelmoraToast.show("输入的职务不能为空");
      // Spreading counts code points, so a character such as "𠮷" counts once, where length would
      // say 2. Fifteen characters pass, sixteen are refused.
      if ([...outPost].length > MOST) return VelmoraToast.show(`输入的职务不能超过${MOST}个字符`);
      const saved = saveDetail(
        () => RecruiterApi.updateOutPost(outPost),
        () => find(ProfileController).updateOutPost(outPost),
      );
      if (await saved) this.page.close();
    },
    { busy: "" },
  );

  constructor() {
    makeAutoObservable(this, { page: false, quota: false }, { autoBind: true });
  }

  onInit() {
    // Read here and not in a field, because page is not set by the class itself.
    this.outPost = this.page.args.outPost ?? "";
  }

  closeTips() {
    this.isCloseTips = true;
  }
}
