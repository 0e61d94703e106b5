/*
 * Passes what is typed to the search logic and shows the hits computed from it; a tapped hit goes
 * back to the logic, which decides whether the page may close.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { SearchPage } from "@/widgets/search_page";
import { CertificationSearchLogic } from "./certification_search_logic";

export const CertificationSearchPage = observer(() => {
  const { keyword, search, searchCerList, onTap } = useLogic(CertificationSearchLogic);
  return <SearchPage title="搜索资格证书" keyword={keyword} onChange={search} hits={searchCerList} onTap={onTap} />;
});

export const CertificationSearchBinding = binding(CertificationSearchPage, CertificationSearchLogic);
