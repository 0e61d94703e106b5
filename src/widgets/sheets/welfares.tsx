/*
 * Draws a sheet with a company's working hours and, below them, its welfares. The hours are taken
 * from `company` and the welfares from a prop of their own, so the list is drawn even when the
 * company is null.
 */
import type { ReactNode } from "react";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import type { CompanyDetailModel, CompanyWelfares } from "@/model/company_detail_model";
import { percentSeen } from "../unit";
import { SourceType, VelmoraImage } from "../velmora_image";
import { companyWorkTimeInfo } from "./company_info_widget";
import { TitledSheet } from "./titled_sheet";

const Heading = ({ children }: { children: ReactNode }) => <h3 className="mt-30 text-15 font-medium">{children}</h3>;

export function Welfares({ welfares, company }: { welfares: CompanyWelfares[]; company: CompanyDetailModel | null }) {
  // A null company gives four nulls. The defaults also turn an undefined field into null.
  const { workStart = null, workEnd = null, breakStatusStr = null, overtimeStr = null } = company ?? {};
  return (
    <TitledSheet title="工作时间与福利待遇" isLeft height={percentSeen(70)} className="pt-8 pb-24">
      <p className="text-15 leading-22">岗位信息由公司提供，可能根据实际岗位有所不同，具体岗位可以与BOSS或HR确认</p>
      <Heading>工作时间</Heading>
      <div className="mt-12">
        {companyWorkTimeInfo(breakStatusStr, overtimeStr, workEnd, workStart, {
          showIcon: false,
          isOnlyShowTime: true,
          timeColor: "var(--color-ink)",
        })}
      </div>
      <Heading>员工福利</Heading>
      {welfares.map((welfare) => (
        <div key={welfare.id} className="flex py-12">
          <WelfareInfo welfare={welfare} />
        </div>
      ))}
    </TitledSheet>
  );
}

/**
 * A missing or empty `iconB` is passed on as it is, so that no address is made of the host alone.
 * `min-w-0` lets the text column become narrower than a long label, which `truncate` needs to cut
 * it off.
 */
export const WelfareInfo = ({ welfare: { iconB, label, details } }: { welfare: CompanyWelfares }) => (
  <span className="flex min-w-0 flex-1 items-center gap-15">
    <VelmoraImage
      source={iconB && `${EnvConfig.current.ossHost}/${iconB}`}
      sourceType={SourceType.NETIMAGE}
      width={24}
      height={24}
    />
    <span className="min-w-0">
      <span className="block truncate text-14">{label}</span>
      <span className="block text-12 text-ink-faint">{details}</span>
    </span>
  </span>
);
