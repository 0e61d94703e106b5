/*
 * Ranks the posts of an industry by pay: medals for the first three, numbers for the rest. The
 * rows keep the order of the answer, and their place alone decides the rank.
 */
import { useState } from "react";
import { Loaded } from "@/core/loaded";
import { granted } from "@/net/api_response";
import { IndustryApi } from "@/net/apis/industry_api";
import { VelmoraImage } from "@/widgets/velmora_image";
import { Figures } from "./figures";

/**
 * Parts of the image file names, so their uneven wording has to stay as it is.
 */
const MEDALS = ["one", "second", "third"];

/** The best paid posts, in the server's order. */
export const SalaryTab = ({ industryCode }: { industryCode: number }) => {
  const [salaries] = useState(
    () => new Loaded(async () => (await granted(IndustryApi.getIndustryDetailSalary(industryCode))) ?? []),
  );
  // The salary comes in thousands and is rounded to whole yuan: 12.5 shows as 12500, and a missing
  // one as 0.
  return (
    <Figures of={salaries} className="m-20 rounded-12 bg-white pr-20 pl-15">
      {({ name, salary }, at) => (
        <div key={at} className="flex h-62 items-center border-line text-13 not-last:border-b-[0.5px]">
          <Rank at={at} />
          <span className="mr-10 ml-18 min-w-0 flex-1 truncate">{name}</span>
          <span className="text-[#FF3133]">¥ {Math.round((salary ?? 0) * 1000)}/月</span>
        </div>
      )}
    </Figures>
  );
};

/**
 * at counts from 0: 0 to 2 find a medal, 3 finds none and shows "04", and 9 shows "10".
 */
const Rank = ({ at }: { at: number }) => {
  const medal = MEDALS[at];
  if (medal) return <VelmoraImage source={`assets/images/industry_salary_${medal}.png`} width={24} height={24} />;
  return (
    <span className="w-24 text-center font-digits text-15 font-bold text-[#D5D5D5]">
      {String(at + 1).padStart(2, "0")}
    </span>
  );
};
