/*
 * Draws one company as a row with its logo, name and two facts, and opens the company's page on a
 * tap. The dictionary turns the codes for financing and scale into the words shown.
 */
import { observer } from "mobx-react-lite";
import { DictionaryEnum, nameOf } from "@/common/dictionary_controller";
import { CompanyModel } from "@/model/company_model";
import type { IndustryMapCompanyModel } from "@/model/industry_map_model";
import { AppNavigator } from "@/routes/app_navigator";
import { Arrow, Row } from "@/widgets/row";
import { VelmoraImage } from "@/widgets/velmora_image";

interface CompanyRowProps {
  company: IndustryMapCompanyModel;
  /** What its list leaves free beside it. */
  margin?: number;
}

/** A company of the industry; a tap opens its page. */
export const CompanyRow = observer(({ company, margin = 24 }: CompanyRowProps) => {
  // Either name may be empty; the filter below drops it, so that a single fact stands without a
  // stray space.
  const facts = [
    nameOf(company.financeStage, DictionaryEnum.financing),
    nameOf(company.scale, DictionaryEnum.scaleOfCompany),
  ];
  // The tap hands over a CompanyModel filled from this row along with the id; a missing id goes as
  // 0.
  return (
    <Row
      onTap={() => void AppNavigator.toCompanyDetail(company.corporationId ?? 0, new CompanyModel({ ...company }))}
      margin={margin}
      className="h-77 gap-16"
    >
      {VelmoraImage.companyLogo(company.logo, { width: 49, height: 49, radius: 12 })}
      <span className="min-w-0 flex-1">
        <span className="block truncate text-17">{company.name}</span>
        <span className="mt-4 block truncate text-12 text-ink-faint">{facts.filter(Boolean).join(" ")}</span>
      </span>
      <Arrow />
    </Row>
  );
});
