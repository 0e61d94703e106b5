/*
 * Draws a sample page with the two post filters, a filter over options of its own and a grid of
 * sections. Each button hands the last confirmed choice to its sheet, waits for the result and
 * puts it in state, from which the texts on the page are drawn anew.
 */
import { useState } from "react";
import { CommonDataService } from "@/controller/common_data_service";
import { find, put } from "@/core/navigator";
import type { PostFilterSelectModel } from "@/model/post_filter_select_model";
import { GroupGridView } from "../group_grid_view";
import { VelmoraLongButton } from "../velmora_long_button";
import { JobFilterDialog } from "./job_filter";
import { type Options, showOptionFilter } from "./option_filter";

export const title = "筛选";

/**
 * Only a missing second argument takes the default: `option("沟通中")` has its name as value, while
 * `option("全部", null)` keeps null and so becomes the tile that stands for no choice.
 */
const option = (name: string, value: string | null = name) => ({ name, value });
const own = {
  kind: { title: "消息类型", options: [option("全部", null), option("沟通中"), option("已交换联系方式")] },
  mark: {
    title: "人才标记（最多2个）",
    options: ["收藏", "待定", "优先", "备选"].map((name) => option(name)),
    most: 2,
  },
};

/** Keeps what was confirmed, as a list does between two openings. */
export default () => {
  // Both post filters share this state, so what is confirmed in one is what the other opens with.
  const [filter, setFilter] = useState<PostFilterSelectModel | null>(null);
  const open = async (sideline: number) => {
    if (!find.optional(CommonDataService)) put(new CommonDataService()); // the samples open without the app's start
    // A sheet that is left without confirming gives null; `??` then keeps the earlier filter
    // instead of emptying it.
    setFilter((await JobFilterDialog.show(filter, { sideline })) ?? filter);
  };
  const [options, setOptions] = useState<Options<typeof own>>();
  // A missing salary or education leaves a gap here, which `filter(Boolean)` drops before the
  // names are joined.
  const chosen = filter && [
    filter.salary?.name,
    ...filter.industryList.map(({ name }) => name),
    filter.education?.name,
  ];
  return (
    <div className="grid grid-cols-2 gap-10">
      <VelmoraLongButton title="全职筛选" fontSize={14} onPressed={() => open(0)} />
      <VelmoraLongButton title="兼职筛选" fontSize={14} onPressed={() => open(1)} />
      <p className="text-12">{chosen?.filter(Boolean).join("、") || "未筛选"}</p>
      <VelmoraLongButton
        title={`自有选项${options ? `：${Object.values(options).flat().join("、")}` : ""}`}
        fontSize={14}
        onPressed={async () => setOptions((await showOptionFilter(own, options)) ?? options)}
      />
      <div className="col-span-2 h-200">
        <GroupGridView
          gridDelegate={{ columns: 2, spacing: 16, aspectRatio: 2.2 }}
          sectionCount={3}
          itemCountOfSection={(section) => section + 2}
          headerOfSection={(section) => <h3 className="py-10 font-bold">{`第${section + 1}组`}</h3>}
          itemBuilder={({ section, index }) => (
            <button type="button" className="rounded-4 bg-ground">{`${section + 1}-${index + 1}`}</button>
          )}
        />
      </div>
    </div>
  );
};
