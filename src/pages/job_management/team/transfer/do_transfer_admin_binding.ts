/*
 * Pairs the page that confirms the transfer with its logic.
 */
import { binding } from "@/core/layer";
import { DoTransferAdminLogic } from "./do_transfer_admin_logic";
import { DoTransferAdminPage } from "./do_transfer_admin_view";

export const DoTransferAdminBinding = binding(DoTransferAdminPage, DoTransferAdminLogic);
