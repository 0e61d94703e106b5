import { makeAutoObservable, observableRef } from "mobx";
import type { CorporationModel } from "@/model/corporation_model";

/** Some out of a list of companies, by their ids. One without an id can't be chosen. */
export class CompanyChoice {
  selectedList: readonly number[] = [];

  constructor(private readonly shown: () => readonly CorporationModel[]) {
    makeAutoObservable<this, "shown">(this, { selectedList: observableRef, shown: false }, { autoBind: true });
  }

  /** Of the companies that are shown. */
  private get ids(): number[] {
    return this.shown().flatMap(({ corporationId }) => corporationId ?? []);
  }

  get selectAll(): boolean {
    return this.ids.length > 0 && this.ids.every(this.isSelected);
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
    const others = this.selectedList.filter((id) => !this.ids.includes(id));
    this.selectedList = this.selectAll ? others : [...others, ...this.ids];
  }

  clear() {
    this.selectedList = [];
  }
}
