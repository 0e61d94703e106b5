/*
 * Lets the user pick a colleague from a sheet whose first row stands for everybody.
 */
import { ColleagueSimpleModel } from "@/model/colleague_model";
import { ColleagueApi } from "@/net/apis/colleague_api";
import { chooseAskedRow } from "@/widgets/sheets/row_sheet";

const everybody = new ColleagueSimpleModel({ realName: "全部" });

/** One of the company's people, or all of them. */
export const StatisticColleagueListBottomSheet = {
  show: (currentId: number | null) =>
    chooseAskedRow(ColleagueApi.getColleagueListSimple(), {
      title: "全部同事",
      first: everybody,
      // The row for everybody has no userId set, so it is marked while the current colleague has
      // none either.
      isCurrent: ({ userId }) => userId === currentId,
      text: ({ realName }) => realName ?? "姓名",
    }),
};
