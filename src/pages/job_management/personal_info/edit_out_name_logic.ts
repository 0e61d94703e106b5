/*
 * Lets the recruiter pick one of the names derived from their profile and saves it. The profile is
 * updated along with the request, and the page closes only if saving succeeded.
 */
import { makeAutoObservable } from "mobx";
import { saveDetail } from "@/actions/save_detail";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { find } from "@/core/navigator";
import { Task } from "@/core/task";
import { RecruiterApi } from "@/net/apis/recruiter_api";
import { outNames } from "@/shared/out_names";

/** The name under which talents see the recruiter. */
export class EditOutNameLogic implements Logic {
  page!: PageOf<"/job_management/me/setting/change_out_name">;
  /**
   * Worked out once, when the page opens. It must stand above outName, which starts with its first
   * entry; an empty list leaves null, and saving then does nothing.
   */
  readonly outNameList = outNames(find(ProfileController).userInfo ?? {});
  outName = this.outNameList[0] ?? null;

  readonly onTapDone = new Task(
    async () => {
      const { outName } = this;
      if (!outName) return;
      const saved = saveDetail(
        () => RecruiterApi.updateOutName(outName),
        () => find(ProfileController).updateOutName(outName),
      );
      if (await saved) this.page.close();
    },
    { busy: "" },
  );

  constructor() {
    makeAutoObservable(this, { page: false, outNameList: false }, { autoBind: true });
  }

  selectOutName(name: string) {
    this.outName = name;
  }
}
