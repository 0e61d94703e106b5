import { navigator } from "@/core/navigator";
import { DefaultModel } from "@/model/default_model";
import { granted } from "@/net/api_response";
import { DictionaryApi } from "@/net/apis/dictionary_api";
import { chooseRow } from "@/widgets/sheets/row_sheet";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";

const DUTIES = 8;
const ALL = new DefaultModel({ id: 0, name: "全部职务" });

interface DutyChoice {
  /** Known by its id or its code. */
  selected?: DefaultModel | null;
  /** Begins with "全部职务", which has no code. */
  showAll?: boolean;
  title?: string;
}

/** What somebody does in the company. */
export const DutyListBottomSheet = {
  async show({ selected, showAll = false, title = "选择职务" }: DutyChoice = {}): Promise<DefaultModel | null> {
    const asker = navigator.top;
    const duties = await VelmoraLoading.during(granted(DictionaryApi.getDictList(DUTIES)));
    if (!asker?.isOpen) return null; // the user has gone back meanwhile
    if (duties.length === 0) {
      VelmoraToast.show("暂无数据");
      return null;
    }
    return chooseRow({
      title,
      rows: showAll ? [ALL, ...duties] : duties,
      isCurrent: ({ id, code }) => id === selected?.id || code === (selected?.code ?? null),
      text: ({ name }) => name ?? "职务",
    });
  },
};
