import { makeAutoObservable, observableRef } from "mobx";
import { find } from "@/core/navigator";
import type { DefaultModel } from "@/model/default_model";
import { Category } from "@/shared/codes";

/** The dictionaries that the app reads by name. */
export enum DictionaryEnum {
  feedback = "feedback",
  salary = "salary",
  financing = "financing",
  scaleOfCompany = "scaleOfCompany",
  education = "education",
  experience = "experience",
  reEperience = "reEperience",
  currentJobStatus = "currentJobStatus",
  enterpriseProperty = "enterpriseProperty",
  recruitmentPostType = "recruitmentPostType",
  distance = "distance",
  settlementMethod = "settlementMethod",
  workDays = "workDays",
  settlementUnit = "settlementUnit",
  restTime = "restTime",
  overTime = "overTime",
  interviewCancelReason = "interviewCancelReason",
}

/** Which of the server's numbered categories each is. */
export const dictionaryCategories: Record<DictionaryEnum, number> = {
  feedback: Category.feedback,
  salary: Category.salary,
  financing: Category.financing,
  scaleOfCompany: Category.scale,
  education: Category.education,
  experience: Category.experience,
  reEperience: Category.experience,
  currentJobStatus: Category.jobStatus,
  enterpriseProperty: Category.nature,
  recruitmentPostType: Category.postType,
  distance: Category.distance,
  settlementMethod: Category.settlementMethod,
  workDays: Category.workDays,
  settlementUnit: Category.settlementUnit,
  restTime: Category.restTime,
  overTime: Category.overtime,
  interviewCancelReason: Category.cancelReason,
};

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
