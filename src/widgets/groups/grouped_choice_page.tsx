/*
 * Draws a `GroupedChoice` as a page of foldable groups with an optional search bar and footer. The
 * choice object holds keyword, selection and groups; taps, typing and clearing call its methods,
 * and the observer components render again from what changed. With `onConfirm` the footer appears,
 * without it the caller's `onTap` has to deal with the tapped entry.
 */
import { observer } from "mobx-react-lite";
import { useState } from "react";
import type { TreeEntry } from "@/model/fields";
import { Chip } from "../chip";
import { Heading } from "../heading";
import { LoadedView } from "../loaded_view";
import { EmptyList } from "../no_data_widget";
import { Page } from "../page";
import { VelmoraExpansionTile } from "../velmora_expansion_tile";
import { VelmoraSearchBar } from "../velmora_search_bar";
import { ChosenFooter } from "./chosen_footer";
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
  /**
   * Replaces the toggling of the entry. `group` is the position among the groups shown, so during
   * a search it can differ from the position in the full list.
   */
  onTap?: (entry: TreeEntry, group: number) => void;
}

/** Groups of chips that fold, with the first choice in sight, and below them what is chosen. */
export const GroupedChoicePage = observer(
  ({ choice, title, note, searchHint, confirmText = "确定", onConfirm, onTap = choice.toggle }: PageProps) => (
    <Page
      className="flex flex-col px-24 pb-24"
      footer={
        onConfirm && (
          <ChosenFooter
            chosen={choice.chosen}
            most={choice.most}
            onRemove={choice.toggle}
            onClear={choice.clear}
            confirmText={confirmText}
            onConfirm={onConfirm}
          />
        )
      }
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

/**
 * Reads the choice in an observer of its own, so a tap or a keystroke renders the groups again.
 */
const Groups = observer(({ choice, onTap }: Required<Pick<PageProps, "choice" | "onTap">>) => {
  const isSearching = choice.keyword !== "";
  // Fixed at mount, so later taps do not move the group that starts open. `countIn` serves as the
  // test, since 0 is falsy; when no group has a choice, `findIndex` gives -1 and `Math.max` turns
  // it into 0, the first group.
  const [first] = useState(() => Math.max(0, choice.shown.findIndex(choice.countIn)));
  if (choice.shown.length === 0) return <EmptyList />;
  // The key changes from "false0" to "true0" when a search begins, which mounts the tiles anew so
  // that `initiallyExpanded` applies again: all open while searching, only `first` open
  // afterwards. Between keystrokes of one search the keys stay the same.
  return choice.shown.map((group, index) => (
    <section key={`${isSearching}${index}`} className="border-b-[0.5px] border-line first-of-type:mt-12">
      <VelmoraExpansionTile
        title={<span className="font-semibold">{group.name}</span>}
        initiallyExpanded={isSearching || index === first}
        trailing={<Count of={choice.countIn(group)} />}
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

/**
 * Draws nothing for a count of 0.
 */
const Count = ({ of: count }: { of: number }) =>
  count > 0 && (
    <span className="grid size-24 place-items-center rounded-full bg-brand text-13 text-white tabular-nums">
      {count}
    </span>
  );
