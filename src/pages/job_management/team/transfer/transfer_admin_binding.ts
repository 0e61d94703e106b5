/*
 * Pairs the page for choosing the next administrator with its logic.
 */
import { binding } from "@/core/layer";
import { TransferAdminLogic } from "./transfer_admin_logic";
import { CompanyTransferAdminPage } from "./transfer_admin_view";

export const TransferAdminBinding = binding(CompanyTransferAdminPage, TransferAdminLogic);
