/*
 * Lets the user choose the greeting for new chats and switch its use on or off. The greetings and
 * the saved setting load together; the setting fills chosenId and isUsed, which the page changes
 * locally and save sends back. The requests, the text shown without a choice and the closing after
 * a save differ by role and stand in two tables of one shape.
 */
import { makeAutoObservable } from "mobx";
import { ofRole } from "@/controller/of_role";
import type { Layer, Logic } from "@/core/layer";
import { PagedList } from "@/core/paged_list";
import { Task } from "@/core/task";
import type { GreetingModel } from "@/model/greeting_model";
import { type ApiResponse, granted } from "@/net/api_response";
import { ChatApi } from "@/net/apis/chat_api";
import { RecruiterGreetingApi } from "@/net/apis/recruiter_greeting_api";
import { UserApi, userId } from "@/net/apis/user_api";
import { wholeList } from "@/net/list_reply";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** As the server has it, for either role. */
interface Choice {
  useGreetings?: unknown;
  greetingsId?: unknown;
}

interface GreetingSettings {
  load: () => Promise<ApiResponse<Choice | null>>;
  save: (id: number, isUsed: boolean) => Promise<ApiResponse<unknown>>;
  /** Stands in place of a greeting while none is chosen. */
  none: string;
  closesWhenSaved: boolean;
}

const jobSeeker: GreetingSettings = {
  load: UserApi.getGreeting,
  // This request takes 1 or 0, while the recruiter's takes the boolean itself.
  save: (id, isUsed) => UserApi.updateGreeting(id, isUsed ? 1 : 0),
  none: "",
  closesWhenSaved: true,
};

const recruiter: GreetingSettings = {
  // The id is read at each call and not when the table is built, so it belongs to whoever is
  // signed in by then; without one, 0 is sent.
  load: () => RecruiterGreetingApi.getGreetingSettings(userId() ?? 0),
  save: (id, isUsed) => RecruiterGreetingApi.updateGreetingSettings(id, isUsed, userId() ?? 0),
  none: "你好",
  closesWhenSaved: false,
};

/** The words with which the user's chats begin. What is chosen here counts once it is saved. */
export class GreetingLogic implements Logic {
  page!: Layer;
  private readonly settings = ofRole({ jobSeeker, recruiter });
  chosenId: unknown = null;
  /** Null until it is known. */
  isUsed: boolean | null = null;

  readonly greetings = new PagedList<GreetingModel>(
    async () => {
      // Both requests run at once, and a failed setting fails the whole load even if the greetings
      // arrived. Otherwise the page would offer a list without knowing the saved choice.
      const [list, setting] = await Promise.all([wholeList(ChatApi.getGreetingList()), this.settings.load()]);
      if (!setting.isSuccess) return { failed: setting.msg };
      this.take(setting.responseData);
      return list;
    },
    ({ id }) => id,
  );

  readonly save = new Task(async (ask) => {
    const { chosen, isUsed, settings } = this;
    // Null means that the setting has not loaded, and saving then would overwrite it with a guess.
    if (isUsed === null) return;
    // Also reached when the saved id is not among the loaded greetings, because chosen is looked
    // up in the rows.
    if (!chosen?.id) return VelmoraToast.show("请选择打招呼语");
    const { id } = chosen;
    await ask(VelmoraLoading.during(granted(settings.save(id, isUsed))));
    VelmoraToast.show("保存成功");
    if (settings.closesWhenSaved) this.page.close();
  });

  constructor() {
    // A private field is no known key to TypeScript, so settings has to be named in the type
    // argument before it can be left unobserved.
    makeAutoObservable<this, "settings">(this, { page: false, settings: false }, { autoBind: true });
  }

  get chosen(): GreetingModel | undefined {
    // The comparison is strict, so an id of 5 doesn't match a saved "5".
    return this.greetings.rows.find(({ id }) => id === this.chosenId);
  }

  get text(): string {
    return this.chosen?.content ?? this.settings.none;
  }

  choose({ id }: GreetingModel) {
    this.chosenId = id;
  }

  turn() {
    // Null would turn into true here, so the switch must not be offered before the setting is
    // known.
    this.isUsed = !this.isUsed;
  }

  private take(setting: Choice | null) {
    // Only the number 0 means off. A 1, a missing field and a reply of null all read as on.
    this.isUsed = setting?.useGreetings !== 0;
    this.chosenId = setting?.greetingsId ?? null;
  }
}
