/*
 * Reminds the recruiter which parts of the company's page are still to be filled in. The
 * controller's flags pick the entries from a fixed list, whose order is also the order on screen,
 * and the panel disappears when none is picked. Each button runs the controller's one edit task,
 * which asks for confirmation, opens the editing overview and afterwards loads the flags again.
 */
import { BadgeInfo, Building2, Gift, Images, type LucideIcon, UserRoundPen } from "lucide-react";
import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_hooks";
import { PullUpPanel } from "@/widgets/companies/pull_up_panel";
import { JMCompanyDetailController } from "./jm_company_detail_controller";

interface Improvement {
  /**
   * The key under which the controller's lacks holds the flag for this entry, so it has to match
   * that model's field; it serves as the key of the list item too.
   */
  part: "info" | "welfare" | "introduction" | "album" | "boss";
  title: string;
  /**
   * Stands below the title in one line, and is cut off where it doesn't fit.
   */
  hint: string;
  icon: LucideIcon;
}

/**
 * A new entry needs a new name in part and a flag of that name in lacks; without the flag it is
 * never shown.
 */
const improvements: readonly Improvement[] = [
  { part: "info", title: "基本信息", hint: "完善基本信息", icon: BadgeInfo },
  { part: "welfare", title: "公司福利", hint: "提供福利信息，以吸引更多求职者", icon: Gift },
  { part: "introduction", title: "公司介绍", hint: "公司发展、服务领域、主要产品等", icon: Building2 },
  { part: "album", title: "公司相册", hint: "记录日常，展示公司独特风采", icon: Images },
  { part: "boss", title: "高管介绍", hint: "完善高管介绍", icon: UserRoundPen },
];

/** Lists what the company's page still lacks, if anything. */
export const ImprovePanel = observer(() => {
  const { lacks, edit } = useLogic(JMCompanyDetailController);
  // Until the flags have arrived lacks is null, every lookup gives undefined, and the panel stays
  // away. With info and album flagged, two entries remain, info before album.
  const missing = improvements.filter(({ part }) => lacks?.[part]);
  if (missing.length === 0) return null;
  // The number comes from the filtered list, so it agrees with the rows below and is at least 1
  // here.
  const header = (
    <div className="px-20 pt-28">
      <h2 className="truncate text-17 font-semibold">您的公司主页还需要进一步丰富，加油！</h2>
      <p className="mt-6 text-13 text-ink-faint">
        推荐完善以下<span className="text-brand">{missing.length}</span>项信息 便于求职者了解公司
      </p>
    </div>
  );
  return (
    <PullUpPanel label="待完善的信息" header={header}>
      <ul className="min-h-0 flex-1 space-y-12 scrolls-y bg-ground px-12 py-14">
        {missing.map(({ part, title, hint, icon: Icon }) => (
          <li key={part} className="flex h-66 items-center gap-12 rounded-8 bg-white px-14">
            <span className="flex size-38 shrink-0 items-center justify-center rounded-full bg-brand/10 text-brand">
              <Icon className="size-20" strokeWidth={1.6} />
            </span>
            <span className="min-w-0 flex-1">
              <span className="block text-16 font-medium">{title}</span>
              <span className="mt-2 block truncate text-12 text-ink-faint">{hint}</span>
            </span>
            <button
              type="button"
              aria-label={`去完善${title}`}
              className="relative h-26 w-65 shrink-0 rounded-13 bg-brand-gradient text-12 text-white before:absolute before:-inset-9"
              onClick={() => edit.run()}
            >
              去完善
            </button>
          </li>
        ))}
      </ul>
    </PullUpPanel>
  );
});
