import { makeAutoObservable, observableRef } from "mobx";
import type { DictionaryEnum } from "@/common/dictionary_enum";
import { find } from "@/core/navigator";
import type { DefaultModel } from "@/model/default_model";

export type Dictionaries = Partial<Record<DictionaryEnum, DefaultModel[]>>;

/** The dictionaries: names for the server's codes. Observable, so views update when they have been loaded. */
export class DictionaryController {
  dictionaryData: Dictionaries = {};
  /** Called when a dictionary is needed that hasn't been loaded. */
  onMissed = () => {};

  constructor() {
    makeAutoObservable(this, {
      dictionaryData: observableRef,
      onMissed: false,
      getDictModel: false,
      getDictModelList: false,
    });
  }

  getDictModelList(dictionary: DictionaryEnum): DefaultModel[] | null {
    if (Object.keys(this.dictionaryData).length === 0) this.onMissed();
    return this.dictionaryData[dictionary] ?? null;
  }

  getDictModel(code: number | null, dictionary: DictionaryEnum): DefaultModel | null {
    return this.getDictModelList(dictionary)?.find((item) => item.code === code) ?? null;
  }
}

/** The name of a code; "" until the dictionaries have been loaded. */
export const nameOf = (code: number | null, dictionary: DictionaryEnum): string =>
  find(DictionaryController).getDictModel(code, dictionary)?.name ?? "";

/** All entries of a dictionary; [] until it has been loaded. */
export const itemsOf = (dictionary: DictionaryEnum): readonly DefaultModel[] =>
  find(DictionaryController).getDictModelList(dictionary) ?? [];
