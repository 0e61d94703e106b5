import { DefaultModel } from "@/model/default_model";
import { DictionaryApi } from "@/net/apis/dictionary_api";
import { Category } from "@/shared/codes";
import { chooseAskedRow } from "@/widgets/sheets/row_sheet";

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
  show: ({ selected, showAll = false, title = "选择职务" }: DutyChoice = {}) =>
    chooseAskedRow(DictionaryApi.getDictList(Category.duty), {
      title,
      first: showAll ? ALL : undefined,
      isCurrent: ({ id, code }) => id === selected?.id || code === (selected?.code ?? null),
      text: ({ name }) => name ?? "职务",
    }),
};
