import type { ReactNode } from "react";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { AppNavigator } from "@/routes/app_navigator";

/** Opens one of the operator's agreements, by its place in the settings' list. */
export const AgreementLink = ({ index, children }: { index: number; children: ReactNode }) => (
  <button
    type="button"
    className="inline text-brand"
    onClick={() => {
      const { agreementTitles, agreementUrls } = EnvConfig.current;
      void AppNavigator.toAboutDetail(agreementTitles[index] ?? "", agreementUrls[index] ?? "");
    }}
  >
    {children}
  </button>
);
