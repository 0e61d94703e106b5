/*
 * Sample screen for the grouped choice: it opens the page in its two modes, with a confirming
 * footer or closing on the first tap, and lists the result. Both pages and the category columns
 * share the same `groups`. A page hands its result to `layer.close`, and `openPage` resolves with
 * it in the default component, which keeps it in `chosen`.
 */
import { useState } from "react";
import { navigator } from "@/core/navigator";
import { binding, useLayer } from "@/core/navigator_hooks";
import type { TreeEntry } from "@/model/fields";
import { VelmoraLongButton } from "../velmora_long_button";
import { CategoryColumns } from "./category_columns";
import { GroupedChoice } from "./grouped_choice";
import { GroupedChoicePage } from "./grouped_choice_page";

export const title = "分组多选页";

/**
 * Each list is split at "、", so an entry's name must not contain that mark.
 */
const names = {
  前端开发: "JavaScript、TypeScript、React、Vue、小程序、性能优化、无障碍、图形与可视化",
  后端开发: "Java、Go、Python、数据库、消息队列、分布式系统",
  协作: "需求分析、项目管理、代码评审、技术写作、面向全公司的跨部门沟通与培训",
};

/**
 * Codes are 0, 100 and 200 for the groups and count on from there for their entries: Python, third
 * in the second group, gets 103. Codes stay unique while a group has fewer than 100 entries.
 */
const groups = Object.entries(names).map(([name, list], at) => ({
  id: null,
  code: 100 * at,
  name,
  subList: list.split("、").map((name, nth) => ({ id: null, code: 100 * at + nth + 1, name })),
}));

/**
 * Travels as the layer's arguments and is cast on arrival, so the call to `openPage` has to match
 * it by hand.
 */
interface Terms {
  most: number;
  isSearchable: boolean;
}

const Sample = binding(() => {
  const layer = useLayer();
  const { most, isSearchable } = layer.arguments as Terms;
  // Created once per opened page; a new object on each render would lose the selection. "2,101"
  // starts with TypeScript and Java chosen.
  const [choice] = useState(
    () =>
      new GroupedChoice(
        async () => groups,
        () => ({ noun: "技能", most, before: "2,101" }),
      ),
  );
  return (
    <GroupedChoicePage
      choice={choice}
      title="拥有技能"
      note={`最多选择${most}个`}
      searchHint={isSearchable ? "搜索技能" : undefined}
      onConfirm={() => layer.close(choice.selected)}
    />
  );
});

/**
 * Passes no `onConfirm`, so there is no footer, and `onTap` closes the layer with the tapped entry
 * instead of toggling it. The number 3 in `before` is read as a code and marks React.
 */
const One = binding(() => {
  const layer = useLayer();
  const [choice] = useState(
    () =>
      new GroupedChoice(
        async () => groups,
        () => ({ noun: "技能", most: 1, before: 3 }),
      ),
  );
  return <GroupedChoicePage choice={choice} title="点选即回" onTap={layer.close} />;
});

export default () => {
  const [category, setCategory] = useState(1);
  const [chosen, setChosen] = useState<readonly TreeEntry[]>([]);
  // A page closed without a result leaves the earlier choice in place through `??`. An empty list
  // is not nullish, so a confirmed clearing does empty it.
  const open = async (most: number, isSearchable: boolean) =>
    setChosen((await navigator.openPage<readonly TreeEntry[]>(Sample, { most, isSearchable })) ?? chosen);
  return (
    <div className="grid grid-cols-3 gap-10">
      <VelmoraLongButton title="3个" onPressed={() => open(3, false)} />
      <VelmoraLongButton title="6个，可搜索" fontSize={14} onPressed={() => open(6, true)} />
      <VelmoraLongButton
        title="点选即回"
        fontSize={14}
        onPressed={async () => {
          // Resolves to a single entry here, not a list, hence the wrapping.
          const entry = await navigator.openPage<TreeEntry>(One);
          if (entry) setChosen([entry]);
        }}
      />
      <p className="col-span-3 text-12">{chosen.map(({ name }) => name).join("、") || "未选择"}</p>
      <div className="col-span-3 flex h-160 flex-col border-y border-line">
        <CategoryColumns categories={groups} index={category} onChanged={setCategory}>
          <p className="min-w-0 flex-1 p-16 text-12 text-ink-soft">
            {groups[category]!.subList.map(({ name }) => name).join("、")}
          </p>
        </CategoryColumns>
      </div>
    </div>
  );
};
