/*
 * Shows the charts with made-up figures that include their edge cases: falls, gaps, zeros, a
 * single record and none at all. Small helpers turn plain objects and lists into the records and
 * points that the charts take.
 */
import { ChartDataModel } from "@/model/chart_data_model";
import { AreaChart } from "./area_chart";
import { BusinessRecruitEduPieView } from "./business_recruit_edu_pie_view";
import { BusinessRecruitExpBarView } from "./business_recruit_exp_bar_view";
import { BusinessRecruitTrendLineView } from "./business_recruit_trend_line_view";
import { BusinessSalaryBarView, BusinessSalaryEduBarView } from "./business_salary_bar_view";
import { LineChart } from "./line_chart";

export const title = "图表";

/**
 * The order of the keys becomes the order in the chart. JavaScript moves keys such as "10" to the
 * front, whereas "01" stays where it is written, so a tenth month added here would come first.
 */
const records = (figures: Record<string, number>) =>
  Object.entries(figures).map(([name, value]) => new ChartDataModel({ name, value }));

/**
 * The last value, 6, is also what the trend chart's header shows.
 */
const months = records({ "01": 3, "02": 7, "03": 2, "04": 11, "05": 12.9, "06": 0, "07": 4, "08": 6 });
const bands = records({ "3K以下": 4.5, "3-5K": 20, "5-8K": 40, "8-12K": 25.5, "12-20K": 10 });
const levels = records({
  不限: 30,
  应届生: 12.5,
  "1年以内": 0,
  "1-3年": 40,
  "3-5年": 10.5,
  "5-10年": 5,
  "10年以上": 2,
});
/**
 * Eight levels use each of the ring's colours once. The first has just 2%, too narrow for a
 * figure, but shows it at first because it is selected.
 */
const degrees = records({ 不限: 2, 初中及以下: 1.5, 中专: 3, 高中: 5.5, 大专: 30, 本科: 45, 硕士: 12, 博士: 1 });

/**
 * Labels go by place, so two values get the first two labels, and a fifth would get an empty one.
 */
const days = (...values: (number | null)[]) =>
  values.map((value, at) => ({ label: ["04月28日", "05日", "昨日", "今日"][at] ?? "", value }));

/**
 * Charts that fill their parent's height stand in boxes of a fixed one; the area charts bring
 * their own. The bands are drawn in full, then with one record, then with none, which shows the
 * substitute.
 */
export default () => (
  <>
    <div className="grid gap-20 pb-20">
      <AreaChart title="查看我" points={days(3, 12, 7, 18)} />
      <AreaChart title="环比：有升有降，缺一天" points={days(8, null, -6, 2)} />
      <AreaChart title="只有两天" points={days(0, 5)} />
    </div>
    <div className="h-264">
      <LineChart
        title="有升有降，缺一个月"
        points={[5, 3, null, -12, -7, 2, 6, 1].map((value, at) => ({ name: `${at + 1}`, value }))}
        color="#6C6AF9"
        measures={{ top: 40, step: 33, labelAt: 222, width: 476 }}
        label={(month) => `${month} 月`}
        tooltip={(month, value) => `${month}月：${value}`}
        tooltipLook="rounded-15 border-[#6C6AF9] py-5 text-[#6C6AF9]"
      />
    </div>
    <div className="h-312">
      <BusinessRecruitTrendLineView chartDatas={months} />
    </div>
    <div className="h-312">
      <BusinessRecruitExpBarView chartDatas={levels} newPosts={6} />
    </div>
    <div className="h-430">
      <BusinessRecruitEduPieView chartDatas={degrees} />
    </div>
    {[bands, bands.slice(0, 1), []].map((some, index) => (
      <div key={index} className="mt-20 h-258">
        <BusinessSalaryBarView chartDatas={some} />
      </div>
    ))}
    <div className="mt-20 h-258">
      <BusinessSalaryEduBarView chartDatas={degrees} />
    </div>
  </>
);
