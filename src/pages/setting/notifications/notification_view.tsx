/*
 * Draws one row for each switch of the user's role and hands taps to the logic. The rows are there
 * from the start and get their positions once the values have loaded.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { SwitchRow } from "@/widgets/switch_row";
import { NotificationLogic } from "./notification_logic";
import { OF_PHONE } from "./notifications";

export const NotificationPage = observer(() => {
  const { kind, switches, turn, obstacle } = useLogic(NotificationLogic);
  // Used twice: with an empty record while loading, where isOn is undefined for each row, and then
  // with the loaded values, where it is true or false.
  const rows = (values: Record<string, number>) =>
    kind.rows.map(({ content, key, ...row }) => (
      <SwitchRow
        key={key}
        {...row}
        subtitle={(key === OF_PHONE && obstacle) || content}
        isOn={key in values ? values[key] === 1 : undefined}
        onSwitch={() => turn.run({ content, key, ...row })}
      />
    ));
  return (
    <Page title={kind.title} className="px-24">
      <LoadedView of={switches} waiting={rows({})}>
        {rows}
      </LoadedView>
    </Page>
  );
});

export const NotificationBinding = binding(NotificationPage, NotificationLogic);
