import type { Logic } from "@/core/layer";
import { PagedList, type PageReply } from "@/core/paged_list";
import { Task } from "@/core/task";
import type { MyPropModel } from "@/model/props/my_prop_model";
import { granted } from "@/net/api_response";
import { PropApi } from "@/net/apis/prop_api";
import { wholeList } from "@/net/list_reply";
import { AppNavigator } from "@/routes/app_navigator";
import { PropState } from "@/shared/prop_kind";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** A refresh that was put to use or has expired. */
interface PastRefresh {
  refresh: MyPropModel;
  isAtWork: boolean;
}

async function askPast(): Promise<PageReply<PastRefresh>> {
  const replies = await Promise.all([PropApi.getMyProps(PropState.inUse), PropApi.getMyProps(PropState.over)]);
  const failed = replies.find(({ isSuccess }) => !isSuccess);
  if (failed) return { failed: failed.msg };
  const rows = replies.flatMap(({ responseData }, at) =>
    (responseData ?? []).map((refresh) => ({ refresh, isAtWork: at === 0 })),
  );
  return { rows, last: true };
}

/** The job seeker's refreshes. */
export class MyPropLogic implements Logic {
  readonly unused = new PagedList(
    () => wholeList(PropApi.getMyProps(PropState.unused)),
    ({ id }) => id,
  );
  readonly past = new PagedList(askPast, ({ refresh }) => refresh.id);

  readonly use = new Task(async (ask, { id }: MyPropModel) => {
    const using = await ask(VelmoraLoading.during(granted(PropApi.getPropUsing())));
    if (using) VelmoraToast.show("您有道具正在使用");
    else void AppNavigator.toPropUsing(id!);
  });

  /** One of them may have been put to use. */
  onUncovered() {
    void this.unused.refreshSilently();
    void this.past.refreshSilently();
  }
}
