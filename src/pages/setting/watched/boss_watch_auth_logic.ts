import { Loaded } from "@/core/loaded";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { UserApi } from "@/net/apis/user_api";

/** What a job seeker keeps from recruiters. */
export class BossWatchAuthLogic {
  /** By the server's names, 1 for what is hidden. */
  readonly hidden = new Loaded(async () => {
    const reply = await granted(UserApi.getBossWatchAuth());
    if (!reply) throw new TypeError("The reply holds no switches");
    return reply;
  });

  readonly turn = new Task(
    async (ask, key: string) => {
      const { value } = this.hidden;
      if (!value) return;
      const change = { [key]: value[key] === 1 ? 0 : 1 };
      await ask(granted(UserApi.updateBossWatchAuth(change)));
      this.hidden.set({ ...value, ...change });
    },
    { busy: "" },
  );
}
