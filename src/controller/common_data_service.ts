import { makeObservable, observableRef } from "mobx";
import { type DictionaryEnum, dictionaryCategories } from "@/common/dictionary_enum";
import { Latest } from "@/core/latest";
import { find } from "@/core/navigator";
import type { BusinessModel } from "@/model/business_model";
import { DefaultModel } from "@/model/default_model";
import { DictionaryApi } from "@/net/apis/dictionary_api";
import { SystemDictApi } from "@/net/apis/system_dict_api";
import { type Dictionaries, DictionaryController } from "./dictionary_controller";

/** Beside those that the app knows by name: what a record may come to hold, in the server's order. */
const OFFERED = "1,2,3,4,5,6,7,8,34,38,39,33,40,46,47,9,48,35,36,50,51,52,53,42,54,55,44,56".split(",");
const ALL_CATEGORIES = [...new Set([...OFFERED, ...Object.values(dictionaryCategories)])].join(",");

/** Loads the dictionaries and the industry tree once a run; what is missing is asked for again, by itself and at each use. */
export class CommonDataService {
  private industryList: readonly BusinessModel[] = [];
  private readonly industryLoad = untilThere(async () => {
    const reply = await SystemDictApi.getDictIndustry();
    if (reply.isSuccess) this.industryList = reply.responseData ?? [];
    return reply.isSuccess;
  });
  private readonly dictionaryLoad = untilThere(async () => {
    const reply = await DictionaryApi.getDictionaryList(ALL_CATEGORIES);
    if (reply.responseData) find(DictionaryController).dictionaryData = file(reply.responseData);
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

  /** Looking them up is enough: missing ones are then asked for, and the view follows. */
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

/** Files the server's numbered lists under the names by which the app reads them. */
function file(lists: Record<string, unknown>): Dictionaries {
  const entries = Object.entries(dictionaryCategories).flatMap(([name, category]) => {
    const list = lists[category];
    return Array.isArray(list) ? [[name, list.map((item) => DefaultModel.fromJson(item))]] : [];
  });
  return Object.fromEntries(entries);
}

const SHORTEST = 1000;
const LONGEST = 60_000;

/** A load that is tried again after growing pauses until it succeeds. */
function untilThere(load: () => Promise<boolean>) {
  let running: Promise<void> | null = null;
  let pause = SHORTEST;
  let next: ReturnType<typeof setTimeout> | undefined;

  /** One try for somebody who waits for it; calls that overlap are one. */
  const run = (ask = load): Promise<void> => {
    clearTimeout(next);
    running ??= ask()
      .catch(() => false)
      .then((isThere) => {
        running = null;
        if (isThere) return;
        next = setTimeout(start, pause);
        pause = Math.min(pause * 2, LONGEST);
      });
    return running;
  };
  /** One that nobody waits for is not repeated at once: whoever came to wait for it would sit through those pauses, too. */
  const start = () => run(() => Latest.once(load));
  /** Somebody needs it: the next try comes soon, however often this is said. */
  const hurry = () => {
    if (running || pause === SHORTEST) return;
    pause = SHORTEST;
    clearTimeout(next);
    next = setTimeout(start, pause);
  };
  return { run: () => run(), start, hurry };
}
