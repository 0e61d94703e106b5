/*
 * Settles which company of the app an employer's name stands for, so that the entry can be hidden
 * from it. Candidates are loaded for the entry, and a tap on them opens a sheet. The answer
 * becomes a change to two fields: the id of the one company to hide from, and a comma-separated
 * list of ids ruled out. That change is handed up to the entry and is not saved here.
 */
import { observer } from "mobx-react-lite";
import { useState } from "react";
import { Loaded } from "@/core/loaded";
import { EmployerModel, type WorkExperienceModel } from "@/model/resume_note_model";
import { granted } from "@/net/api_response";
import { ResumeApi } from "@/net/apis/resume_api";
import { AppNavigator } from "@/routes/app_navigator";
import { EditShortTextPageType } from "@/routes/page_modes";
import { quote } from "@/shared/sentence";
import { LoadedView } from "@/widgets/loaded_view";
import { Arrow, Row } from "@/widgets/row";
import { chooseAction } from "@/widgets/sheets/action_sheet";
import { chooseRow } from "@/widgets/sheets/row_sheet";
import { VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraToast } from "@/widgets/velmora_toast";
import type { MoreProps } from "./experience_kind";

/** As many as are named where nobody is surely meant; a tap shows all. */
const LIKELY = 3;

/**
 * Both are recognised by identity after the sheet returns, so these same objects must be the ones
 * put into its rows.
 */
const ANOTHER = new EmployerModel({ corporationName: "其他公司" });
const NONE = new EmployerModel({ corporationName: "都不是" });

/** One that the app has under another name. */
async function findAnother(): Promise<EmployerModel | null> {
  // A plain string comes without a company code, so there is nothing to hide from; after the toast
  // it counts as no choice.
  const found = await AppNavigator.toEditShortViewPage(EditShortTextPageType.COMPANY_NAME, null);
  if (typeof found === "string") VelmoraToast.show("请点选列表中的公司");
  return found === null || typeof found === "string" ? null : new EmployerModel({ corporationId: found.code });
}

/** Of several companies one may be the employer, or none of it. */
const meantBy = ({ corporationName }: EmployerModel) =>
  chooseAction("要对它隐藏吗？", [
    ["only", `只对${quote(corporationName ?? "")}隐藏`],
    ["other", `不对${quote(corporationName ?? "")}隐藏`],
  ]);

/** What changes with the choice of a company: those that were taken for it are none of it. Null when nothing was chosen. */
export async function chooseEmployer(
  { otherCorporationIds, shieldCorporationId }: WorkExperienceModel,
  companies: readonly EmployerModel[],
): Promise<Partial<WorkExperienceModel> | null> {
  // "None of them" is offered only when there is at least one company to rule out.
  const row = await chooseRow({
    title: "要对哪家公司隐藏？",
    rows: [...companies, ANOTHER, ...(companies.length > 0 ? [NONE] : [])],
    isCurrent: ({ isHidden }) => isHidden === true,
    text: (company) => company.corporationName,
  });
  const chosen = row === ANOTHER ? await findAnother() : row;
  if (!chosen) return null;
  const { corporationId } = chosen;
  const hidden = companies.filter(({ isHidden }) => isHidden);
  // Tapping a company that is already hidden is ambiguous only beside other hidden ones. With A
  // and B hidden, a tap on A may mean "just A" or "not A", so it asks; with A alone hidden it does
  // not.
  const meant = chosen.isHidden && hidden.length > 1 ? await meantBy(chosen) : "only";
  if (!meant) return null;
  if (meant === "other") {
    // Dropping empty parts avoids a stray comma: null and 7 give "7", while "3,5" and 7 give
    // "3,5,7".
    const others = [otherCorporationIds, corporationId].filter(Boolean).join(",");
    // A company that is ruled out cannot stay the chosen one, so the chosen id is cleared if it is
    // the same.
    const isChosen = shieldCorporationId === corporationId;
    return { shieldCorporationId: isChosen ? null : shieldCorporationId, otherCorporationIds: others };
  }
  // A choice rules out the companies hidden until now. "None of them" with nothing hidden rules
  // out all candidates, including those beyond the few shown on the page.
  const taken = chosen === NONE && hidden.length === 0 ? companies : hidden;
  const refused = taken.map((company) => String(company.corporationId));
  // Ids are compared as text, since the stored list is text. With "3" stored, 5 and 7 hidden and 7
  // chosen, the set 3, 5, 7 loses 7 and "3,5" is kept.
  const others = new Set([...(otherCorporationIds?.split(",") ?? []), ...refused]);
  others.delete(String(corporationId));
  return { shieldCorporationId: corporationId, otherCorporationIds: [...others].join(",") || null };
}

/** Which company of the app an employer is, so that nobody relies on a wrong guess; a tap chooses another one. */
export const HiddenFrom = ({ entry, change }: MoreProps<WorkExperienceModel>) => {
  const { corporationName, shieldCorporationId, otherCorporationIds } = entry;
  if (!corporationName) return null;
  // Employers makes its loader once per mount, so this key is what brings a new list when the name
  // or either id field changes.
  const asked = [corporationName, shieldCorporationId, otherCorporationIds].join("/");
  return <Employers key={asked} entry={entry} change={change} />;
};

const Employers = observer(({ entry, change }: MoreProps<WorkExperienceModel>) => {
  const [companies] = useState(() => new Loaded(() => granted(ResumeApi.getHiddenFrom(entry))));
  return (
    <div className="flex min-h-64">
      <LoadedView of={companies} isPart>
        {(found) => {
          const hidden = found.filter(({ isHidden }) => isHidden);
          // Those ruled out are dropped before the cut to LIKELY, so the next candidates move up.
          // Without a stored list the set is empty.
          const refused = new Set(entry.otherCorporationIds?.split(","));
          const likely = found.filter(({ corporationId }) => !refused.has(String(corporationId))).slice(0, LIKELY);
          const choose = async () => {
            const changes = await chooseEmployer(entry, found);
            if (changes) change(changes);
          };
          return (
            <Row onTap={choose} line="" className="gap-10 py-12 text-14">
              <span className="min-w-0 flex-1">
                {hidden.length === 0 && (
                  <span className="mb-6 block text-brand">
                    暂未对任何公司隐藏{likely.length > 0 && "，是下面的公司吗？"}
                  </span>
                )}
                {(hidden.length > 0 ? hidden : likely).map(({ corporationId, corporationName, logo }) => (
                  <span key={corporationId} className="mb-6 flex items-center gap-8">
                    {VelmoraImage.companyLogo(logo, { width: 24, height: 24, radius: 4 })}
                    <span className="min-w-0 truncate">{corporationName}</span>
                  </span>
                ))}
                <span className="block text-12 text-ink-faint">
                  点此{hidden.length === 0 ? "选择" : "更换"}
                  ；以后入驻的名称相近的公司，多半也看不到您。手动屏蔽：设置-隐私与保护-屏蔽公司
                </span>
              </span>
              <Arrow />
            </Row>
          );
        }}
      </LoadedView>
    </div>
  );
});
