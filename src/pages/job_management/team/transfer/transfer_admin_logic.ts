/*
 * Lets the administrator choose a colleague and go on to the page that hands over the role. The
 * choice is kept as an id and looked up in the list at each reading, and `goOn` has the server
 * check it before the next page opens.
 */
import { makeAutoObservable } from "mobx";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { PagedList } from "@/core/paged_list";
import { Task } from "@/core/task";
import type { ColleagueModel } from "@/model/colleague_model";
import { granted } from "@/net/api_response";
import { ColleagueApi, ColleagueTransferAdminApi } from "@/net/apis/colleague_api";
import { pageOf } from "@/net/list_reply";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** Who is to be the company's next administrator. */
export class TransferAdminLogic {
  private chosenId: number | null = null;
  readonly colleagues = new PagedList<ColleagueModel>(
    () =>
      pageOf(ColleagueApi.getColleagueList(), (people) => {
        const own = find(ProfileController).userInfo?.userId;
        // The user's own entry is left out, as the role must go to somebody else. The whole list
        // comes in one reply.
        return { rows: people.filter(({ userId }) => userId !== own), last: true };
      }),
    ({ userId }) => userId,
  );

  constructor() {
    makeAutoObservable(this, { colleagues: false }, { autoBind: true });
  }

  /** Nobody who has left the list meanwhile. */
  get selected(): ColleagueModel | null {
    // After a refresh the same id finds the new model of that person.
    return this.colleagues.rows.find(({ userId }) => userId === this.chosenId) ?? null;
  }
  set selected(colleague: ColleagueModel | null) {
    this.chosenId = colleague?.userId ?? null;
  }

  readonly goOn = new Task(
    async (ask) => {
      // Read before the wait, so the id that was checked is also the one passed on, even if
      // another choice is made meanwhile.
      const userId = this.selected?.userId;
      if (!userId) return VelmoraToast.show("请选择一位同事");
      // A check that fails by throwing ends the task here, and the next page is not opened.
      await ask(granted(ColleagueTransferAdminApi.checkAdmin(userId)));
      void RecruiterNavigator.toDoCompanyTransferAdmin(userId);
    },
    { busy: "" },
  );
}
