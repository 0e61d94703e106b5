/*
 * Keeps the place and its door as two values until saving joins them. A place comes from the
 * page's arguments or from the location page, and either way goes through take(), which replaces
 * the door as well.
 */
import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import { ChatSendLocationModel } from "@/model/recruit_talent/company_address_self_list_model";

/** Where an interview is: a place on the map, and the door. */
export class RecruitInterviewAddressController implements Logic {
  page!: PageOf<"/job_management/interviewAddressPage">;
  place: ChatSendLocationModel | null = null;
  houseNumber = "";

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  onInit() {
    this.take(this.page.args.location ?? null);
  }

  private take(place: ChatSendLocationModel | null) {
    this.place = place;
    this.houseNumber = place?.details ?? "";
  }

  get canSave(): boolean {
    // A door of spaces alone doesn't count, nor does a place without a latitude.
    return !!this.place?.lat && this.houseNumber.trim() !== "";
  }

  readonly toChooseLocation = new Task(async (ask) => {
    const place = await ask(
      navigator.open("/job_management/interviewLocationPage", this.place ?? new ChatSendLocationModel()),
    );
    // Coming back without a place leaves the place and the typed door untouched.
    if (place) this.take(place);
  });

  onSave() {
    if (this.place && this.canSave) this.page.close(this.place.with({ details: this.houseNumber.trim() }));
  }
}
