import { navigator } from "@/core/navigator";
import { EnvConfig } from "@/globalconfig/environments/env_config";

/** A few words in a text that open a web page. */
export const WebLink = ({ title, url, children }: { title: string; url: string; children: string }) => (
  <button
    type="button"
    className="inline text-left text-brand"
    onClick={() => navigator.openAddress("/about/detail", { title, url })}
  >
    {children}
  </button>
);

/** Opens one of the operator's agreements, by its place in the settings' list. */
export function AgreementLink({ index, children }: { index: number; children: string }) {
  const { agreementTitles, agreementUrls } = EnvConfig.current;
  return (
    <WebLink title={agreementTitles[index] ?? ""} url={agreementUrls[index] ?? ""}>
      {children}
    </WebLink>
  );
}
