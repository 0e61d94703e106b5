import { observer } from "mobx-react-lite";
import type { TreeEntry } from "@/model/fields";
import { Badge } from "../badge";
import { Chip } from "../chip";
import { ChosenChips } from "../chosen_chips";
import { Fold } from "../fold";
import { Heading } from "../heading";
import { LoadedView } from "../loaded_view";
import { EmptyList } from "../no_data_widget";
import { Page } from "../page";
import { VelmoraExpansionTile } from "../velmora_expansion_tile";
import { quietLook, VelmoraLongButton } from "../velmora_long_button";
import { VelmoraSearchBar } from "../velmora_search_bar";
import type { GroupedChoice } from "./grouped_choice";

interface PageProps {
  choice: GroupedChoice;
  title: string;
  note?: string;
  /** With it there is a search by name. */
  searchHint?: string;
  confirmText?: string;
  /** Without it a tap on a chip is the choice, and there is nothing to confirm. */
  onConfirm?: () => void;
  onTap?: (entry: TreeEntry, group: number) => void;
}

/** Groups of chips that fold, the first one open, and below them what is chosen. */
export const GroupedChoicePage = observer(
  ({ choice, title, note, searchHint, confirmText = "确定", onConfirm, onTap = choice.toggle }: PageProps) => (
    <Page
      className="flex flex-col px-24 pb-24"
      footer={onConfirm && <Chosen choice={choice} confirmText={confirmText} onConfirm={onConfirm} />}
    >
      <Heading title={title} note={note} />
      {searchHint && (
        <div className="pt-12">
          <VelmoraSearchBar hintText={searchHint} value={choice.keyword} onChange={choice.search} />
        </div>
      )}
      <LoadedView of={choice.groups}>{() => <Groups choice={choice} onTap={onTap} />}</LoadedView>
    </Page>
  ),
);

const Groups = observer(({ choice, onTap }: Required<Pick<PageProps, "choice" | "onTap">>) => {
  const isSearching = choice.keyword !== "";
  if (choice.shown.length === 0) return <EmptyList />;
  return choice.shown.map((group, index) => (
    <section key={`${isSearching}${index}`} className="border-b-[0.5px] border-line first-of-type:mt-12">
      <VelmoraExpansionTile
        title={group.name}
        initiallyExpanded={isSearching || index === 0}
        trailing={<Badge count={choice.countIn(group)} />}
      >
        <div className="flex flex-wrap gap-10 pt-4 pb-18">
          {group.subList?.map((entry, at) => (
            <Chip key={at} text={entry.name} isChosen={choice.isChosen(entry)} onTap={() => onTap(entry, index)} />
          ))}
        </div>
      </VelmoraExpansionTile>
    </section>
  ));
});

const Chosen = observer(
  ({ choice, confirmText, onConfirm }: Required<Pick<PageProps, "choice" | "confirmText" | "onConfirm">>) => {
    const { chosen, most, toggle, clear } = choice;
    const isAny = chosen.length > 0;
    return (
      <div className="border-t-[0.5px] border-line px-24 py-12">
        <Fold isOpen={isAny}>
          <div className="flex h-42 items-start gap-12">
            <span className="shrink-0 text-14 leading-30">
              已选 <span className="text-brand">{chosen.length}</span>/{most}
            </span>
            <ChosenChips choices={chosen.map((entry) => ({ name: entry.name, onRemove: () => toggle(entry) }))} />
          </div>
        </Fold>
        <div className="flex">
          <Fold isOpen={isAny} isSideways>
            <div className="w-102 pr-12">
              <VelmoraLongButton title="清除" {...quietLook} onPressed={clear} />
            </div>
          </Fold>
          <VelmoraLongButton title={confirmText} className="min-w-0 flex-1" onPressed={onConfirm} />
        </div>
      </div>
    );
  },
);
