/*
 * Shows the bundle, the colleagues chosen for it and how many cards each is to get. The state
 * lives in PropAllocationLogic; the page reads it as an observer and passes changes back through
 * the logic's methods. Colleagues are chosen in a sheet whose answer replaces the whole choice,
 * and the button at the bottom runs the submit task.
 */
import { observer } from "mobx-react-lite";
import { navigator } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { PropAllocationUserModelRecords } from "@/model/props/allocation_models";
import { Page, warmLook } from "@/widgets/page";
import { Quantity } from "@/widgets/quantity";
import { Arrow, Row } from "@/widgets/row";
import { SwipeRow } from "@/widgets/swipe_row";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { BundleCard } from "../bundle_card";
import { ColleagueSheet } from "./colleague_sheet";
import { PropAllocationLogic } from "./prop_allocation_logic";

export const PropAllocationPage = observer(() => {
  const logic = useLogic(PropAllocationLogic);
  // The methods can be taken off the logic because it binds them to itself. The values are read
  // during the render, which is what makes the observer follow them.
  const { bundle, chosen, colleagues, numOf, setNum, leaveOut, submit } = logic;
  const choose = async () => {
    // The sheet gets the logic's own Loaded, so it shows the colleagues whose loading began with
    // the page, and the present choice to start from.
    const answer = await navigator.openSheet<readonly PropAllocationUserModelRecords[]>(
      <ColleagueSheet colleagues={colleagues} chosen={chosen} />,
    );
    // A sheet that closes without an answer leaves the choice as it was. An empty array is truthy,
    // so confirming with nobody ticked does clear it. Numbers set earlier stay in the logic and
    // count again for whoever is chosen anew.
    if (answer) logic.chosen = answer;
  };
  return (
    <Page
      title="分配道具"
      {...warmLook}
      className="pt-4"
      footer={<VelmoraLongButton title="确定" onPressed={submit.run} />}
    >
      <div className="px-12">
        <BundleCard bundle={bundle} />
        <Row margin={12} line="border-b-[0.5px] border-[#EFEFEF]" className="mt-8 mb-12 min-h-56" onTap={choose}>
          <span className="flex-1 text-16 font-medium">选择分配对象</span>
          <Arrow />
        </Row>
      </div>
      <div className="flex flex-col gap-10 pb-10">
        {chosen.map((colleague) => (
          <SwipeRow
            key={colleague.userId}
            actions={[{ title: "删除", onTap: () => leaveOut(colleague) }]}
            className="px-12"
          >
            <div className="flex min-h-72 items-center gap-12 rounded-12 bg-white px-16 py-12">
              <span className="min-w-0 flex-1">
                <span className="block truncate text-16 font-medium">{colleague.hrName}</span>
                <span className="mt-4 block truncate text-13 text-ink-faint">{colleague.interiorPost}</span>
              </span>
              <Quantity
                label={`分配给${colleague.hrName ?? ""}的数量`}
                value={numOf(colleague)}
                onChanged={(num) => setNum(colleague, num)}
              />
            </div>
          </SwipeRow>
        ))}
      </div>
    </Page>
  );
});

export const PropAllocationBinding = binding(PropAllocationPage, PropAllocationLogic);
