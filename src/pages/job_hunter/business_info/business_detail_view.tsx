/*
 * Lays out a company's register entry as rows of titled items. The entry comes with the arguments
 * of the layer, so nothing is loaded here. rowsOf turns it into a fixed table of rows and dividing
 * lines, and the view draws that table from top to bottom.
 */
import { ChevronLeft } from "lucide-react";
import { observer } from "mobx-react-lite";
import { asset } from "@/assets";
import { useLayer } from "@/core/navigator_hooks";
import type { BusinessInfoModel } from "@/model/business_info_model";
import { Page } from "@/widgets/page";

const BACKGROUND = `url("${asset("assets/images/bg_business.png")}") center / cover`;

/**
 * The content may be null or empty, and both end up as a dash. The business period joins only the
 * dates that are there: with a start alone it is that date without "至", and with neither it is ""
 * and so a dash.
 */
type Item = [title: string, content: string | null];

/** Rows of one or two items each; null draws a line. */
const rowsOf = (info: BusinessInfoModel): (Item[] | null)[] => [
  [["法定代表人", info.legalPersonName]],
  [
    ["成立时间", info.fromTime],
    ["登记状态", info.regStatus],
  ],
  [
    ["注册资本", info.regCapital],
    ["企业全称", info.name],
  ],
  null,
  [
    ["企业类型", info.companyOrgType],
    ["参保人数", info.socialStaffNum],
  ],
  [
    ["经营期限", [info.fromTime, info.toTime].filter(Boolean).join(" 至 ")],
    ["核准日期", info.approvedTime],
  ],
  [
    ["登记机关", info.regInstitute],
    ["注册地址", info.regLocation],
  ],
  null,
  [["经营范围", info.businessScope]],
];

/** The whole entry of the business register, as the page below holds it. */
export const BusinessDetailView = observer(() => {
  const layer = useLayer();
  // Whoever opens this layer must pass info, as it is read at once and without a fallback.
  const info: BusinessInfoModel = layer.args.info;
  // The page's own bar is switched off, so the header here keeps clear of the top inset and brings
  // its own back button. The title's right margin of 60 equals the button's width, which keeps the
  // title in the middle. Rows can be keyed by index because their number and order never change.
  return (
    <Page appBar={null} background={BACKGROUND} scrolls={false}>
      <header className="flex h-44 shrink-0 items-center text-black [margin-top:env(safe-area-inset-top,0px)]">
        <button
          type="button"
          aria-label="返回"
          className="flex h-full w-60 items-center pl-16"
          onClick={() => layer.close()}
        >
          <ChevronLeft className="size-18" />
        </button>
        <h1 className="mr-60 flex-1 text-center text-16 font-semibold">工商详情</h1>
      </header>
      <div className="flex min-h-0 flex-1 flex-col gap-30 scrolls-y px-24 py-20">
        {rowsOf(info).map((row, index) =>
          row ? (
            <div key={index} className="flex shrink-0 gap-40">
              {row.map(([title, content]) => (
                <BusinessDetailItemView key={title} title={title} content={content} />
              ))}
            </div>
          ) : (
            <hr key={index} className="shrink-0 border-t-[0.5px] border-[#E8E8E8]" />
          ),
        )}
      </div>
    </Page>
  );
});

/**
 * Text can be selected here, so that a number or an address can be copied.
 */
const BusinessDetailItemView = ({ title, content }: { title: string; content: string | null }) => (
  <div className="min-w-0 flex-1 select-text">
    <div className="text-13 text-ink-faint">{title}</div>
    <div className="mt-4 text-15">{content || "-"}</div>
  </div>
);
