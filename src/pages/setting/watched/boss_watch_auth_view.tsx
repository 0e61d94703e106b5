/*
 * Shows one switch for each setting that hides something from recruiters. The values come from the
 * logic's loaded reply; a tap only starts the turn task, and the switch moves when that task has
 * stored the new value.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { Body } from "@/net/http_utils";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { SwitchRow } from "@/widgets/switch_row";
import { BossWatchAuthLogic } from "./boss_watch_auth_logic";

/**
 * The first entry of each is used as it stands to read the reply and to send the change, so it
 * must match the server's name letter by letter.
 */
const ROWS = [
  ["hideResumeFromBoss", "对BOSS隐藏简历", "开启后，将不会在BOSS的推荐列表里出现"],
  ["homepageHideResume", "个人主页隐藏简历", "开启后，BOSS访问个人主页时简历隐藏"],
  ["hideJobPreferencesFormBoss", "对BOSS隐藏求职偏好", "开启后，BOSS无法查看您的办公区域偏好沟通事件/行为等"],
  ["hideActivityFromBoss", "对BOSS隐藏活跃度", "开启后，BOSS无法查看您的活跃情况"],
] as const;

export const BossWatchAuthPage = observer(() => {
  const { hidden, turn } = useLogic(BossWatchAuthLogic);
  // Called without values while loading, which leaves isOn undefined instead of off. Only 1 is on;
  // a 2 shows as off.
  const rows = (values?: Body) =>
    ROWS.map(([key, title, subtitle]) => (
      <SwitchRow
        key={key}
        title={title}
        subtitle={subtitle}
        isOn={values && values[key] === 1}
        onSwitch={() => turn.run(key)}
      />
    ));
  return (
    <Page title="BOSS查看权限" className="px-24">
      <LoadedView of={hidden} waiting={rows()}>
        {rows}
      </LoadedView>
    </Page>
  );
});

export const BossWatchAuthBinding = binding(BossWatchAuthPage, BossWatchAuthLogic);
