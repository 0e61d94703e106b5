import { makeObservable, observableRef } from "mobx";
import {
  type Dictionaries,
  DictionaryController,
  type DictionaryEnum,
  dictionaryCategories,
} from "@/common/dictionary_controller";
import { Latest } from "@/core/latest";
import { find } from "@/core/navigator";
import type { BusinessModel } from "@/model/business_model";
import { DefaultModel } from "@/model/default_model";
import { DictionaryApi } from "@/net/apis/dictionary_api";
import { SystemDictApi } from "@/net/apis/system_dict_api";

/** Categories without a name in the app, which records may refer to. */
const OFFERED = "1,2,3,4,5,6,7,8,34,38,39,33,40,46,47,9,48,35,36,50,51,52,53,42,54,55,44,56".split(",").map(Number);
const ALL_CATEGORIES = [...new Set([...OFFERED, ...Object.values(dictionaryCategories)])].join(",");

/** Loads and caches the dictionaries (codes and their names) and the industry tree; retries until they are there. */
export class CommonDataService {
  private industryList: readonly BusinessModel[] = [];
  private readonly industryLoad = retried(async () => {
    const reply = await SystemDictApi.getDictIndustry();
    if (reply.isSuccess) this.industryList = reply.responseData ?? [];
    return reply.isSuccess;
  });
  private readonly dictionaryLoad = retried(async () => {
    const reply = await DictionaryApi.getDictionaryList(ALL_CATEGORIES);
    if (reply.responseData) find(DictionaryController).dictionaryData = byName(reply.responseData);
    return reply.isSuccess;
  });

  constructor() {
    makeObservable<CommonDataService, "industryList">(this, { industryList: observableRef });
    void this.industryLoad.start();
    void this.dictionaryLoad.start();
    find(DictionaryController).onMissed = this.dictionaryLoad.hurry;
  }

  static get logic(): CommonDataService {
    return find(CommonDataService);
  }

  /** Observable; loaded at the first use if need be. */
  get industries(): readonly BusinessModel[] {
    if (this.industryList.length === 0) this.industryLoad.hurry();
    return this.industryList;
  }

  async dictionaryData(): Promise<Dictionaries> {
    const controller = find(DictionaryController);
    if (Object.keys(controller.dictionaryData).length === 0) await this.dictionaryLoad.run();
    return controller.dictionaryData;
  }

  async getDictModelList(dictionary: DictionaryEnum): Promise<DefaultModel[] | null> {
    return (await this.dictionaryData())[dictionary] ?? null;
  }

  async getDictModel(code: number | null, dictionary: DictionaryEnum): Promise<DefaultModel | null> {
    return (await this.getDictModelList(dictionary))?.find((item) => item.code === code) ?? null;
  }
}

/** From the server's category numbers to the app's names. */
function byName(lists: Record<string, unknown>): Dictionaries {
  const entries = Object.entries(dictionaryCategories).flatMap(([name, category]) => {
    const list = lists[category];
    return Array.isArray(list) ? [[name, list.map((item) => DefaultModel.fromJson(item))]] : [];
  });
  return Object.fromEntries(entries);
}

/** In milliseconds. */
const [FIRST_PAUSE, LONGEST_PAUSE] = [1000, 60_000];

/** Retries a load until it succeeds, with growing pauses (exponential backoff). */
function retried(load: () => Promise<boolean>) {
  let running: Promise<void> | null = null;
  let pause = FIRST_PAUSE;
  let next: ReturnType<typeof setTimeout> | undefined;

  /** One attempt; overlapping calls share it. */
  const run = (ask = load): Promise<void> => {
    clearTimeout(next);
    running ??= ask()
      .catch(() => false)
      .then((isThere) => {
        running = null;
        if (isThere) return;
        next = setTimeout(start, pause);
        pause = Math.min(pause * 2, LONGEST_PAUSE);
      });
    return running;
  };
  /** In the background. `Latest.once`: without the quick retries of `withRetries`, which a caller of `run` would wait for. */
  const start = () => run(() => Latest.once(load));
  /** The data is needed: retries soon. */
  const hurry = () => {
    if (running || pause === FIRST_PAUSE) return;
    pause = FIRST_PAUSE;
    clearTimeout(next);
    next = setTimeout(start, pause);
  };
  return { run: () => run(), start, hurry };
}
