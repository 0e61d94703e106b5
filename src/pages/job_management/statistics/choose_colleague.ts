import { navigator } from "@/core/navigator";
import { ColleagueSimpleModel } from "@/model/colleague_model";
import { granted } from "@/net/api_response";
import { ColleagueApi } from "@/net/apis/colleague_api";
import { chooseRow } from "@/widgets/sheets/row_sheet";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";

const everybody = new ColleagueSimpleModel({ realName: "全部" });

/** One of the company's people, or all of them. */
export const StatisticColleagueListBottomSheet = {
  async show(currentId: number | null): Promise<ColleagueSimpleModel | null> {
    const asker = navigator.top;
    const colleagues = await VelmoraLoading.during(granted(ColleagueApi.getColleagueListSimple()));
    if (!asker?.isOpen) return null; // the user has gone back meanwhile
    if (colleagues.length > 0)
      return chooseRow({
        title: "全部同事",
        rows: [everybody, ...colleagues],
        isCurrent: ({ userId }) => userId === currentId,
        text: ({ realName }) => realName ?? "姓名",
      });
    VelmoraToast.show("暂无数据");
    return null;
  },
};
