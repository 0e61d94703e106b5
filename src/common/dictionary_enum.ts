/** The dictionaries that the app reads by name. */
export enum DictionaryEnum {
  /**
   * Each value equals its member's name, so the record below can use plain keys, and a member
   * without a category there does not compile.
   */
  feedback = "feedback",
  salary = "salary",
  financing = "financing",
  scaleOfCompany = "scaleOfCompany",
  education = "education",
  experience = "experience",
  /**
   * Has category 33, as experience does, so both names stand for the same dictionary.
   */
  reEperience = "reEperience",
  currentJobStatus = "currentJobStatus",
  enterpriseProperty = "enterpriseProperty",
  recruitmentPostType = "recruitmentPostType",
  distance = "distance",
  settlementMethod = "settlementMethod",
  workDays = "workDays",
  settlementUnit = "settlementUnit",
  /**
   * Has 35, and overTime 36, though they follow 48: the categories keep no order, so none can be
   * worked out from a member's place.
   */
  restTime = "restTime",
  overTime = "overTime",
}

/** Which of the server's numbered categories each is. */
export const dictionaryCategories: Record<DictionaryEnum, string> = {
  feedback: "1",
  salary: "3",
  financing: "4",
  scaleOfCompany: "5",
  education: "6",
  experience: "33",
  reEperience: "33",
  currentJobStatus: "34",
  enterpriseProperty: "38",
  recruitmentPostType: "39",
  distance: "40",
  settlementMethod: "46",
  workDays: "47",
  settlementUnit: "48",
  restTime: "35",
  overTime: "36",
};
