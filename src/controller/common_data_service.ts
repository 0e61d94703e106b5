import { type DictionaryEnum, dictionaryCategories } from "@/common/dictionary_enum";
import { find } from "@/core/navigator";
import type { BusinessModel } from "@/model/business_model";
import { DefaultModel } from "@/model/default_model";
import { DictionaryApi } from "@/net/apis/dictionary_api";
import { SystemDictApi } from "@/net/apis/system_dict_api";
import { type Dictionaries, DictionaryController } from "./dictionary_controller";

const ALL_CATEGORIES = "1,2,3,4,5,6,7,8,34,38,39,33,40,46,47,9,48,35,36,50,51,52,53,42,54,55,44,56";

/** Loads the dictionaries and the industry tree once a run, and again at the next use while they are missing. */
export class CommonDataService {
  private industries: BusinessModel[] = [];
  private readonly loadIndustries = shared(async () => {
    const reply = await SystemDictApi.getDictIndustry();
    if (reply.isSuccess) this.industries = reply.responseData ?? [];
  });
  private readonly loadDictionaries = shared(async () => {
    const reply = await DictionaryApi.getDictionaryList(ALL_CATEGORIES);
    if (reply.isSuccess && reply.responseData) find(DictionaryController).dictionaryData = file(reply.responseData);
  });

  constructor() {
    void this.loadIndustries();
    void this.loadDictionaries();
  }

  static get logic(): CommonDataService {
    return find(CommonDataService);
  }

  async industryList(): Promise<BusinessModel[]> {
    if (this.industries.length === 0) await this.loadIndustries();
    return this.industries;
  }

  async dictionaryData(): Promise<Dictionaries> {
    const controller = find(DictionaryController);
    if (Object.keys(controller.dictionaryData).length === 0) await this.loadDictionaries();
    return controller.dictionaryData;
  }

  async getDictModelList(dictionary: DictionaryEnum): Promise<DefaultModel[] | null> {
    return (await this.dictionaryData())[dictionary] ?? null;
  }

  async getDictModel(code: number | null, dictionary: DictionaryEnum): Promise<DefaultModel | null> {
    return (await this.getDictModelList(dictionary))?.find((item) => item.code === code) ?? null;
  }
}

/** Files the server's numbered lists under the names by which the app reads them. */
function file(lists: Record<string, unknown>): Dictionaries {
  const entries = Object.entries(dictionaryCategories).flatMap(([name, category]) => {
    const list = lists[category];
    return Array.isArray(list) ? [[name, list.map((item) => DefaultModel.fromJson(item))]] : [];
  });
  return Object.fromEntries(entries);
}

/** Loads that overlap are one; a failed one leaves what is there. */
function shared(load: () => Promise<void>): () => Promise<void> {
  let running: Promise<void> | null = null;
  return () => {
    running ??= load()
      .catch(() => {})
      .finally(() => {
        running = null;
      });
    return running;
  };
}
