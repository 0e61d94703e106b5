/*
 * Pairs the page for company name and position with its logic in one exported binding.
 */
import { binding } from "@/core/layer";
import { EnterpriseCertificationLogic } from "./enterprise_certification_logic";
import { EnterpriseCertificationPage } from "./enterprise_certification_view";

export const EnterpriseCertificationBinding = binding(EnterpriseCertificationPage, EnterpriseCertificationLogic);
