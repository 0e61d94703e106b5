import { makeAutoObservable, observableRef } from "mobx";
import type { DictionaryEnum } from "@/common/dictionary_enum";
import type { DefaultModel } from "@/model/default_model";

export type Dictionaries = Partial<Record<DictionaryEnum, DefaultModel[]>>;

/** Turns the server's codes into names at once. Views that ask before the dictionaries are there follow when they arrive. */
export class DictionaryController {
  dictionaryData: Dictionaries = {};

  constructor() {
    makeAutoObservable(this, { dictionaryData: observableRef, getDictModel: false, getDictModelList: false });
  }

  getDictModelList(dictionary: DictionaryEnum): DefaultModel[] | null {
    return this.dictionaryData[dictionary] ?? null;
  }

  getDictModel(code: number | null, dictionary: DictionaryEnum): DefaultModel | null {
    return this.dictionaryData[dictionary]?.find((item) => item.code === code) ?? null;
  }
}
