import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { Task } from "@/core/task";
import { forWork, PlaceChoice } from "@/widgets/places/place_choice";

/** A place of work on the map. */
export class SelectWorkAddressLogic implements Logic {
  page!: PageOf<"/job_management/select_work_address">;
  readonly places = new PlaceChoice(forWork);

  constructor() {
    makeAutoObservable(this, { page: false, places: false }, { autoBind: true });
  }

  onInit() {
    this.places.openAt(this.page.args);
  }

  readonly finish = new Task(async (ask) => {
    if (this.page.args.lat && !this.places.isTouched) return this.page.close(); // it stays as it is
    const chosen = await ask(this.places.take());
    if (chosen) this.page.close(chosen.place);
  });
}
