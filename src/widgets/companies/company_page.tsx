import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { asset } from "@/assets";
import type { Loaded } from "@/core/loaded";
import { Spinner } from "@/core/spinner";
import type { CompanyDetailModel } from "@/model/company_detail_model";
import { FailedList } from "../no_data_widget";
import { Page } from "../page";
import { CompanyName, CompanyProfile, type KnownCompany } from "./company_profile";

const BACKGROUND = `url("${asset("assets/images/company_info_bg.png")}") center / cover black`;
const WHITE = { bgColor: "transparent", titleColor: "white", backColor: "white" };

/** What lies behind a company's page until that is drawn. */
export const COMPANY_GROUND = "#2B2C45";

interface CompanyPageProps {
  company: Loaded<CompanyDetailModel>;
  /** What a list has told of it already. */
  known?: KnownCompany;
  /** At the right of the app bar. */
  actions: ReactNode;
  /** A `PullUpPanel` over the page. */
  children: ReactNode;
}

/** A company as job seekers see it, and as its own recruiters do. */
export const CompanyPage = observer(({ company, known, actions, children }: CompanyPageProps) => (
  <Page title="公司简介" background={BACKGROUND} appBar={{ ...WHITE, actions }} scrolls={false}>
    {company.value ? <CompanyProfile company={company.value} /> : <Missing company={company} known={known} />}
    {children}
  </Page>
));

/** The company is on its way, or could not be loaded. */
const Missing = observer(({ company, known }: Pick<CompanyPageProps, "company" | "known">) => {
  const { state, message, isFinal, load } = company;
  return (
    <>
      {known && <CompanyName company={known} />}
      {state === "failed" ? (
        <FailedList message={message} isFinal={isFinal} onRetry={load} isWhite />
      ) : (
        <div className="flex h-200 animate-late items-center justify-center" role="status" aria-label="加载中">
          <Spinner className="size-24 text-white" />
        </div>
      )}
    </>
  );
});
