/*
 * Lets the user tick colleagues in a sheet and closes it with those chosen. The ticks are a local
 * list of user ids that starts from the earlier choice, so nothing reaches the opener before the
 * confirm button is pressed. On confirming, the ids are turned back into records by filtering the
 * loaded list, which gives the order of that list and not that of the ticking.
 */
import { observer } from "mobx-react-lite";
import { useState } from "react";
import type { Loaded } from "@/core/loaded";
import { useLayer } from "@/core/navigator_hooks";
import type { PropAllocationUserModelRecords } from "@/model/props/allocation_models";
import { ChooseAllBar } from "@/widgets/bottom_bar";
import { LoadedView } from "@/widgets/loaded_view";
import { EmptyList } from "@/widgets/no_data_widget";
import { TitledSheet } from "@/widgets/sheets/titled_sheet";
import { percentSeen } from "@/widgets/unit";
import { ChoiceMark } from "@/widgets/velmora_choice";

interface ColleagueSheetProps {
  /**
   * Loaded by the opener and only read here, so opening the sheet again doesn't ask for them anew.
   */
  colleagues: Loaded<PropAllocationUserModelRecords[]>;
  chosen: readonly PropAllocationUserModelRecords[];
}

/** Who is to get some; hands them back in the order in which they stand here. */
export const ColleagueSheet = observer(({ colleagues, chosen }: ColleagueSheetProps) => {
  const layer = useLayer();
  // The props count only for the first render; later ticks live here alone.
  const [ids, setIds] = useState(chosen.map(({ userId }) => userId));
  const all = colleagues.value ?? [];
  // Comparing lengths is enough as long as the ids are distinct and all stand in the list. An
  // empty list doesn't count as all chosen.
  const isAll = all.length > 0 && ids.length === all.length;
  // Builds a new array each time, as React wouldn't render again for the same one: 7 on [5, 7]
  // gives [5], and once more gives [5, 7].
  const toggle = (id: number | null) => setIds(ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id]);
  return (
    <TitledSheet
      title="选择同事"
      height={percentSeen(70)}
      className="flex flex-col pt-8"
      footer={
        <ChooseAllBar
          isAll={isAll}
          onAll={() => setIds(isAll ? [] : all.map(({ userId }) => userId))}
          button="确认"
          onPressed={() => layer.close(all.filter(({ userId }) => ids.includes(userId)))}
        />
      }
    >
      <LoadedView of={colleagues}>
        {(all) =>
          all.length === 0 ? (
            <EmptyList />
          ) : (
            all.map(({ userId, hrName, interiorPost }) => (
              <button
                key={userId}
                type="button"
                role="checkbox"
                aria-checked={ids.includes(userId)}
                className="presses-row flex min-h-68 w-full shrink-0 items-center gap-12 border-b-[0.5px] border-line py-10 text-left [--reach:calc(24*var(--spacing))]"
                onClick={() => toggle(userId)}
              >
                <ChoiceMark isChosen={ids.includes(userId)} size={18} />
                <span className="min-w-0">
                  <span className="block truncate text-16 font-medium">{hrName}</span>
                  <span className="mt-2 block truncate text-13 text-ink-faint">{interiorPost}</span>
                </span>
              </button>
            ))
          )
        }
      </LoadedView>
    </TitledSheet>
  );
});
