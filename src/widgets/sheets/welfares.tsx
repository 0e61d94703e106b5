import type { ReactNode } from "react";
import { SheetTitle } from "@/core/navigator_view";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import type { CompanyDetailModel, CompanyWelfares } from "@/model/company_detail_model";
import { SourceType, VelmoraImage } from "../velmora_image";
import { BaseBottomWidget } from "./base_bottom_widget";
import { companyWorkTimeInfo } from "./company_info_widget";

const Heading = ({ children }: { children: ReactNode }) => <h3 className="mt-30 text-15 font-medium">{children}</h3>;

export function Welfares({ welfares, company }: { welfares: CompanyWelfares[]; company: CompanyDetailModel | null }) {
  const { workStart = null, workEnd = null, breakStatusStr = null, overtimeStr = null } = company ?? {};
  return (
    <BaseBottomWidget maxHeight="70dvh" showCancelIcon>
      <div className="min-h-0 flex-1 scrolls-y px-24 pb-24">
        <SheetTitle className="text-22 font-medium">工作时间与福利待遇</SheetTitle>
        <p className="mt-15 text-15 leading-22">
          岗位信息由公司提供，可能根据实际岗位有所不同，具体岗位可以与BOSS或HR确认
        </p>
        <Heading>工作时间</Heading>
        <div className="mt-12">
          {companyWorkTimeInfo(breakStatusStr, overtimeStr, workEnd, workStart, {
            showIcon: false,
            isOnlyShowTime: true,
            timeColor: "#333333",
          })}
        </div>
        <Heading>员工福利</Heading>
        {welfares.map((welfare) => (
          <div key={welfare.id} className="flex items-center gap-15 py-12">
            <VelmoraImage
              source={welfare.iconB && `${EnvConfig.current.ossHost}/${welfare.iconB}`}
              sourceType={SourceType.NETIMAGE}
              width={24}
              height={24}
            />
            <div className="min-w-0">
              <div className="truncate text-14">{welfare.label}</div>
              <div className="text-12 text-ink-faint">{welfare.details}</div>
            </div>
          </div>
        ))}
      </div>
    </BaseBottomWidget>
  );
}
