/*
 * Pairs the certificate list page with its logic in one exported binding.
 */
import { binding } from "@/core/layer";
import { CertificationListLogic } from "./certification_list_logic";
import { CertificationListPage } from "./certification_list_view";

export const CertificationListBinding = binding(CertificationListPage, CertificationListLogic);
