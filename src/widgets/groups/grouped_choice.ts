import { makeAutoObservable, observableRef } from "mobx";
import { Loaded } from "@/core/loaded";
import type { TreeEntry } from "@/model/fields";
import { asSeen, isCalled } from "@/shared/as_seen";
import { afterTap } from "../after_tap";
import { VelmoraToast } from "../velmora_toast";

export interface EntryGroup extends TreeEntry {
  subList: readonly TreeEntry[] | null;
}

interface Terms {
  /** What is chosen, as in "行业". */
  noun: string;
  most: number;
  /** The last choice: codes, or names where only those are kept, joined by ",". */
  before?: unknown;
}

/** Entries out of groups, up to a limit: the choice on a `GroupedChoicePage`. */
export class GroupedChoice {
  readonly groups: Loaded<readonly EntryGroup[]>;
  /** In the order of choosing. Null until something is chosen or cleared: the opener's choice then stays as it is. */
  selected: readonly TreeEntry[] | null = null;
  /** Leaves the entries whose names hold it. */
  keyword = "";

  constructor(
    ask: () => Promise<readonly EntryGroup[] | null>,
    private readonly terms: () => Terms,
  ) {
    this.groups = new Loaded(async () => {
      const groups = (await ask()) ?? [];
      this.restore(groups);
      return groups;
    });
    makeAutoObservable<this, "terms">(
      this,
      { groups: false, selected: observableRef, terms: false },
      { autoBind: true },
    );
  }

  get most(): number {
    return this.terms().most;
  }

  get chosen(): readonly TreeEntry[] {
    return this.selected ?? [];
  }

  get shown(): readonly EntryGroup[] {
    const groups = this.groups.value ?? [];
    if (asSeen(this.keyword) === "") return groups;
    return groups
      .map(({ id, code, name, subList }) => {
        const found = subList?.filter((entry) => isCalled(entry, this.keyword)) ?? [];
        return { id, code, name, subList: found };
      })
      .filter(({ subList }) => subList.length > 0);
  }

  isChosen(entry: TreeEntry): boolean {
    return this.chosen.some((other) => keyOf(other) === keyOf(entry));
  }

  /** In a group, the group itself included: a filter may hold it whole. */
  countIn(group: EntryGroup): number {
    return [group, ...(group.subList ?? [])].filter(this.isChosen).length;
  }

  toggle(entry: TreeEntry) {
    const { most, noun } = this.terms();
    const after = afterTap(this.chosen, entry, most, keyOf);
    if (after) this.selected = after;
    else VelmoraToast.show(`最多${most}个${noun}`);
  }

  clear() {
    this.selected = [];
  }

  search(keyword: string) {
    this.keyword = keyword;
  }

  /** In its old order. What stands in several groups is chosen once; a group itself when no entry has its code. */
  private restore(groups: readonly EntryGroup[]) {
    const entries = [...groups.flatMap(({ subList }) => subList ?? []), ...groups];
    for (const key of String(this.terms().before ?? "").split(",")) {
      const entry = key && entries.find(({ code, name }) => key === String(code ?? "") || key === name);
      if (entry && !this.isChosen(entry)) this.toggle(entry);
    }
  }
}

/** Codes count each level of a tree anew. */
const keyOf = ({ code, name }: TreeEntry) => `${code} ${name}`;
