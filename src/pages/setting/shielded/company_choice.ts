import { makeAutoObservable, observableRef } from "mobx";
import type { CorporationModel } from "@/model/corporation_model";

/** Some out of a list of companies, by their shownIds. One without an id can't be chosen. */
export class CompanyChoice {
  selectedList: readonly number[] = [];

  constructor(private readonly shown: () => readonly CorporationModel[]) {
    makeAutoObservable<this, "shown">(this, { selectedList: observableRef, shown: false }, { autoBind: true });
  }

  get shownIds(): number[] {
    return this.shown().flatMap(({ corporationId }) => corporationId ?? []);
  }

  get selectAll(): boolean {
    return this.shownIds.length > 0 && this.shownIds.every(this.isSelected);
  }

  isSelected(id: number | null): boolean {
    return id !== null && this.selectedList.includes(id);
  }

  select(id: number) {
    const others = this.selectedList.filter((other) => other !== id);
    this.selectedList = others.length < this.selectedList.length ? others : [...others, id];
  }

  /** All that are shown, or none of them; what was chosen before another search stays. */
  onTapSelectAll() {
    const others = this.selectedList.filter((id) => !this.shownIds.includes(id));
    this.selectedList = this.selectAll ? others : [...others, ...this.shownIds];
  }

  clear() {
    this.selectedList = [];
  }
}
