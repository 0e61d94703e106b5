/*
 * Pairs the licence page with its logic under the name UploadLicenseBinding.
 */
import { binding } from "@/core/layer";
import { UploadLicenseLogic } from "./upload_license_logic";
import { UploadLicensePage } from "./upload_license_view";

export const UploadLicenseBinding = binding(UploadLicensePage, UploadLicenseLogic);
