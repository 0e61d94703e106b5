import { useState } from "react";
import type { PostFilterSelectModel } from "@/model/post_filter_select_model";
import { VelmoraLongButton } from "../velmora_long_button";
import { JobFilterDialog } from "./job_filter_view";

export const title = "筛选";

/** Keeps what was confirmed, as a list does between two openings. */
export default () => {
  const [filter, setFilter] = useState<PostFilterSelectModel | null>(null);
  const open = async (sideline: number) => setFilter((await JobFilterDialog.show(filter, { sideline })) ?? filter);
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
    </div>
  );
};
