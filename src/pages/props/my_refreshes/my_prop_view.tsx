/*
 * Shows a job seeker's refreshes under two tabs, the unused ones and those at work, used or
 * expired. A tap on an unused one runs the logic's task, which first asks whether another is at
 * work; a tap on a past one goes straight to its page. The logic owns both lists and reloads them
 * when the page is uncovered.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { AppNavigator } from "@/routes/app_navigator";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { kinds } from "../cards";
import { PropCard } from "../prop_card";
import { MyPropLogic } from "./my_prop_logic";

/**
 * The title is for past rows; unused ones show the name that came with them.
 */
const { title, line, unit } = kinds.REFRESH;

/**
 * Keeps the first ten characters, so "2030-05-01 08:00:00" gives "2030-05-01"; null gives an empty
 * string.
 */
const dayOf = (time: string | null) => time?.slice(0, 10) ?? "";
const usableUntil = (time: string | null) => `请在${dayOf(time)}前激活`;

/**
 * For the tag of a past row, being at work comes first, then the day of use; with neither,
 * commonDate fills the same sentence that unused rows show. The whole card is the button, so the
 * pill inside is a mere span, as buttons must not be nested.
 */
export const MyPropPage = observer(() => {
  const { unused, past, use } = useLogic(MyPropLogic);
  return (
    <Page title="我的道具" isGrey scrolls={false}>
      <Tabs>
        <TabRow titles={["未使用", "已使用/过期"]} fontSize={16} isStretched hasBar />
        <TabPages swipes>
          <PagedListView list={unused}>
            {(refresh) => (
              <div className="px-12 pt-12">
                <PropCard
                  figure={refresh.num}
                  unit={unit}
                  title={refresh.name}
                  line={line}
                  tag={usableUntil(refresh.expireTime)}
                  onTap={() => use.run(refresh)}
                >
                  <Pill>去使用</Pill>
                </PropCard>
              </div>
            )}
          </PagedListView>
          <PagedListView list={past}>
            {({ refresh: { id, num, usedTime, commonDate }, isAtWork }) => (
              <div className="px-12 pt-12">
                <PropCard
                  figure={num}
                  unit={unit}
                  title={title}
                  line={line}
                  tag={isAtWork ? "持续刷新中" : usedTime ? `${dayOf(usedTime)}已使用` : usableUntil(commonDate)}
                  isOver={!isAtWork}
                  onTap={() => AppNavigator.toPropUsing(id!)}
                >
                  <Pill>查看</Pill>
                </PropCard>
              </div>
            )}
          </PagedListView>
        </TabPages>
      </Tabs>
    </Page>
  );
});

/** What a tap on the card does. */
const Pill = ({ children }: { children: string }) => (
  <span className="w-62 shrink-0 rounded-16 bg-brand-gradient text-center text-12 leading-32 text-white">
    {children}
  </span>
);

/**
 * Has to stand below the page, a constant that this call reads as soon as the module loads.
 */
export const MyPropBinding = binding(MyPropPage, MyPropLogic);
