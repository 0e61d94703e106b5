import { makeAutoObservable, observableRef } from "mobx";
import type { DictionaryEnum } from "@/common/dictionary_enum";
import { find } from "@/core/navigator";
import type { DefaultModel } from "@/model/default_model";

export type Dictionaries = Partial<Record<DictionaryEnum, DefaultModel[]>>;

/** Turns the server's codes into names at once. Views that ask before the dictionaries are there follow when they arrive. */
export class DictionaryController {
  dictionaryData: Dictionaries = {};
  /** Somebody has looked for a dictionary before any of them is there. */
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

/** What the user calls a code; empty until the dictionaries have arrived. */
export const nameOf = (code: number | null, dictionary: DictionaryEnum): string =>
  find(DictionaryController).getDictModel(code, dictionary)?.name ?? "";

/** Everything that a dictionary offers; nothing until it has arrived. */
export const itemsOf = (dictionary: DictionaryEnum): readonly DefaultModel[] =>
  find(DictionaryController).getDictModelList(dictionary) ?? [];
