import { DictionaryEnum } from "@/common/dictionary_controller";
import { S } from "@/common/l10n";
import { BusinessModel } from "@/model/business_model";
import type { DefaultModel } from "@/model/default_model";
import type { TreeEntry } from "@/model/fields";
import type { PostFilterSelectModel } from "@/model/post_filter_select_model";
import { PostType } from "@/shared/codes";
import { afterTap } from "../after_tap";

/** The groups with one choice out of a dictionary, named after the field that they fill. */
export const singleChoices = {
  settlementMethod: { title: "结算方式", dictionary: DictionaryEnum.settlementMethod },
  salary: { title: S.current.expect_salary, dictionary: DictionaryEnum.salary },
  experience: { title: S.current.expect, dictionary: DictionaryEnum.experience },
  scale: { title: S.current.business_scale, dictionary: DictionaryEnum.scaleOfCompany },
  financeStage: { title: S.current.financing, dictionary: DictionaryEnum.financing },
  education: { title: S.current.educational, dictionary: DictionaryEnum.education },
  jobWantedStatus: { title: "求职意向", dictionary: DictionaryEnum.currentJobStatus },
  enterpriseNature: { title: "企业性质", dictionary: DictionaryEnum.enterpriseProperty },
} satisfies Partial<Record<keyof PostFilterSelectModel, { title: string; dictionary: DictionaryEnum }>>;

export type SingleChoice = keyof typeof singleChoices;
/** What a group of the sheet fills. */
export type FilterField = SingleChoice | "industryList";

/** Without a choice the item "不限" is the chosen one. */
export const isChosen = (item: DefaultModel, choice: DefaultModel | null) =>
  choice ? choice.code === item.code : item.name === S.current.unlimited;

/** How much a filter holds in these groups. */
export const countOf = (filter: PostFilterSelectModel, groups: readonly FilterField[]) =>
  groups
    .flatMap<{ name: string | null }>((group) => filter[group] ?? [])
    .filter(({ name }) => name !== S.current.unlimited).length;

/** On the way to the filter: "筛选(1)". */
export function filterTitle(filter: PostFilterSelectModel, groups: readonly FilterField[], title = S.current.filter) {
  const count = countOf(filter, groups);
  return count > 0 ? `${title}(${count})` : title;
}

/** The filter of the post lists; part-time posts have one group more. */
export const postGroups = (type: number | null = PostType.fullTime): FilterField[] => [
  ...(type === PostType.partTime ? (["settlementMethod"] as const) : []),
  "salary",
  "industryList",
  "experience",
  "scale",
  "financeStage",
  "education",
];

const MOST_INDUSTRIES = 3;
const TILES = 6;
/** The part of the catalogue that stands for the user's expectations. */
const RECOMMENDED: [number, number] = [6, 11];

const anyIndustry = new BusinessModel({ name: S.current.unlimited });

export const has = (industries: BusinessModel[], { code }: BusinessModel) =>
  industries.some((industry) => industry.code === code);

/** "不限", what is chosen, and as many of the recommended industries as fit. */
export function industryTiles(catalogue: readonly BusinessModel[], chosen: BusinessModel[]): BusinessModel[] {
  if (catalogue.length === 0) return [];
  const others = catalogue.slice(...RECOMMENDED).filter((industry) => !has(chosen, industry));
  return [anyIndustry, ...chosen, ...others].slice(0, TILES);
}

export const isTileChosen = (tile: BusinessModel, chosen: BusinessModel[]) =>
  tile === anyIndustry ? chosen.length === 0 : has(chosen, tile);

/** The choice after a tap on a tile; null when it is full. */
export function tapIndustry(tile: BusinessModel, chosen: BusinessModel[]): BusinessModel[] | null {
  return tile === anyIndustry ? [] : afterTap(chosen, tile, MOST_INDUSTRIES, ({ code }) => code);
}

/** What the industry picker brings back, as the filter keeps it. */
export const fromPicker = (picked: readonly TreeEntry[]): BusinessModel[] =>
  picked.slice(0, MOST_INDUSTRIES).map(({ id, code, name }) => new BusinessModel({ id, code, name }));
