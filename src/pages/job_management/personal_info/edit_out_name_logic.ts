import { makeAutoObservable } from "mobx";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic } from "@/core/layer";
import { find, type PageOf } from "@/core/navigator";
import { Task } from "@/core/task";
import type { UserInfo } from "@/model/user_info";
import { RecruiterApi } from "@/net/apis/recruiter_api";
import { saveDetail } from "@/utils/save_detail";

/** By sex; somebody who has not said theirs may take either. */
const titles: Record<string, string[]> = { 0: ["先生"], 1: ["女士"] };

/** The full name, and the family name with a title. Who has no legal name on record goes by their own. */
function namesOf({ realName, nickName, sex }: Partial<UserInfo>): string[] {
  const name = realName || nickName || "";
  const [family] = name;
  return family ? [name, ...(titles[String(sex)] ?? ["女士", "先生"]).map((title) => family + title)] : [];
}

/** The name under which talents see the recruiter. */
export class EditOutNameLogic implements Logic {
  page!: PageOf<"/job_management/me/setting/change_out_name">;
  readonly outNameList = namesOf(find(ProfileController).userInfo ?? {});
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
