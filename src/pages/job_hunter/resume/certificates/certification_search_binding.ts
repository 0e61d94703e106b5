/*
 * Pairs the certificate search page with its logic in one exported binding.
 */
import { binding } from "@/core/layer";
import { CertificationSearchLogic } from "./certification_search_logic";
import { CertificationSearchPage } from "./certification_search_view";

export const CertificationSearchBinding = binding(CertificationSearchPage, CertificationSearchLogic);
