import { EnvConfig } from "@/globalconfig/environments/env_config";
import { WebLink } from "./dialogs/web_link";

/** Opens one of the operator's agreements, by its place in the settings' list. */
export function AgreementLink({ index, children }: { index: number; children: string }) {
  const { agreementTitles, agreementUrls } = EnvConfig.current;
  return (
    <WebLink title={agreementTitles[index] ?? ""} url={agreementUrls[index] ?? ""}>
      {children}
    </WebLink>
  );
}
