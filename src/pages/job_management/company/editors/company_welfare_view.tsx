/*
 * Shows the welfares on offer as one scrolling list under a row of tabs, with the picked ones
 * gathered in the footer. Rows and footer both call the logic's toggle, and both the bar and the
 * footer can save. Within the list, lead turns a tapped tab into a scroll and follow turns a
 * scroll into a selected tab. The ref goal stands between them, so that a glide started by a tab
 * doesn't make the tabs flicker through the groups it passes.
 */
import { observer } from "mobx-react-lite";
import { useRef, useState } from "react";
import { binding, useLogic } from "@/core/navigator_hooks";
import { ChosenFooter } from "@/widgets/groups/chosen_footer";
import { Heading, PartHeading } from "@/widgets/heading";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { Row } from "@/widgets/row";
import { WelfareInfo } from "@/widgets/sheets/welfares";
import { TabRow, Tabs } from "@/widgets/tabs/tabs";
import { BarButton } from "@/widgets/velmora_app_bar";
import { ChoiceMark } from "@/widgets/velmora_choice";
import { JMEditCompanyWelfareController } from "./company_welfare_logic";

/** More can be chosen, but nobody reads them. */
const ENOUGH = 20;

export const JMEditCompanyWelfareView = observer(() => {
  const { groups, chosen, toggle, save } = useLogic(JMEditCompanyWelfareController);
  return (
    <Page
      appBar={{ actions: <BarButton title="保存" onTap={save.run} /> }}
      scrolls={false}
      footer={
        <ChosenFooter
          chosen={chosen.map(({ id, label }) => ({ id, name: label }))}
          most={ENOUGH}
          onRemove={toggle}
          confirmText="保存"
          onConfirm={save.run}
        />
      }
    >
      <div className="px-24 pb-6">
        <Heading title="编辑公司福利" note="选择公司提供福利信息，以吸引更多求职者" />
      </div>
      <LoadedView of={groups}>{() => <Groups />}</LoadedView>
    </Page>
  );
});

/** One long list: its tabs follow the scroll, and lead it. */
const Groups = observer(() => {
  // Reading groups.value without a check further down relies on LoadedView rendering this
  // component only once there is a value.
  const { groups, chosen, toggle } = useLogic(JMEditCompanyWelfareController);
  const list = useRef<HTMLDivElement>(null);
  const [current, setCurrent] = useState(0);
  /** Where the list glides by itself: what it passes on the way is not shown as chosen. */
  const goal = useRef<number | null>(null);

  // Serves a newly chosen tab and a second tap on the current one, which brings the list back to
  // the start of its group.
  const lead = (index: number) => {
    // Set before the scroll begins, because the scroll events that follow already consult it.
    goal.current = index;
    setCurrent(index);
    // Sections and tabs share their index, so the list may have no other direct children. Its
    // relative position makes offsetTop count from the list itself.
    const group = list.current!.children[index] as HTMLElement;
    list.current!.scrollTo({ top: group.offsetTop, behavior: "smooth" });
  };
  const follow = () => {
    const { scrollTop, children } = list.current!;
    // The extra 1 forgives fractional positions: a group at 800 counts as begun when the scroll
    // stops at 799.5.
    const begun = [...children].filter((group) => (group as HTMLElement).offsetTop <= scrollTop + 1);
    // The groups lie in order, so the last one begun is the current one: with tops at 0, 800 and
    // 1600, a scroll to 900 has begun two and gives index 1. Pulled beyond the top, none has
    // begun, and the lower bound keeps the first tab.
    const index = Math.max(0, begun.length - 1);
    // Reaching the goal ends the glide and must be noticed before the next line, which moves the
    // tab only while no goal is set.
    if (goal.current === index) goal.current = null;
    if (goal.current === null) setCurrent(index);
  };
  return (
    <Tabs index={current} onChanged={lead}>
      <TabRow titles={groups.value!.map(({ title }) => title)} onTapAgain={lead} className="px-12" />
      <div
        ref={list}
        className="relative min-h-0 flex-1 scrolls-y px-24 pb-0"
        onScroll={follow}
        onPointerDown={() => {
          // A finger on the list takes over from a glide that may not have arrived; with the goal
          // left in place, the tabs would ignore the finger's scrolling.
          goal.current = null;
        }}
      >
        {groups.value!.map(({ title, welfares }, index) => (
          // The last one can come to the top too.
          <section key={title} className="last:min-h-full" aria-label={title}>
            {index > 0 && (
              <div className="pt-24 pb-4">
                <PartHeading>{title}</PartHeading>
              </div>
            )}
            {welfares.map((welfare) => (
              <Row
                key={welfare.id}
                aria-pressed={chosen.includes(welfare)}
                onTap={() => toggle(welfare)}
                className="min-h-64 gap-12 py-8"
              >
                <WelfareInfo welfare={welfare} />
                <ChoiceMark isChosen={chosen.includes(welfare)} size={18} />
              </Row>
            ))}
          </section>
        ))}
      </div>
    </Tabs>
  );
});

export const JMEditCompanyWelfareBinding = binding(JMEditCompanyWelfareView, JMEditCompanyWelfareController);
