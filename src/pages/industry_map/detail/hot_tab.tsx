/*
 * Lists the companies that job seekers look at most, loaded once for the tab and drawn by Figures
 * as company rows.
 */
import { useState } from "react";
import { Loaded } from "@/core/loaded";
import { granted } from "@/net/api_response";
import { IndustryApi } from "@/net/apis/industry_api";
import { CompanyRow } from "./company_row";
import { Figures } from "./figures";

/** The companies at which job seekers look most. */
export const HotTab = ({ industryCode }: { industryCode: number }) => {
  // Kept in state, so a new render does not start another loader; an answer without data becomes
  // an empty list.
  const [companies] = useState(
    () => new Loaded(async () => (await granted(IndustryApi.getIndustryDetailHotCompany(industryCode))) ?? []),
  );
  return (
    <Figures of={companies} className="px-24">
      {(company, at) => <CompanyRow key={at} company={company} />}
    </Figures>
  );
};
