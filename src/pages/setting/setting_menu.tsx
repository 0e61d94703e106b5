/*
 * Turns setting entries into rows that open their route. The route is the React key, so a menu
 * can't list one twice.
 */
import { navigator } from "@/core/navigator";
import { NormalListItemWidget } from "@/widgets/list_items";

export interface SettingEntry {
  title: string;
  route: Parameters<typeof navigator.preload>[number];
}

export const SettingMenu = ({ entries }: { entries: SettingEntry[] }) =>
  entries.map(({ title, route }) => (
    <NormalListItemWidget key={route} title={title} onTap={() => navigator.open(route)} />
  ));
