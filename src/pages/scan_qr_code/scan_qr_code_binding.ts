import { binding } from "@/core/layer";
import { ScanQrCodeLogic } from "./scan_qr_code_logic";
import { ScanQrCode } from "./scan_qr_code_view";

/** Closes with the text of the code that was read, or with null. */
export const ScanQrCodeBinding = { ...binding(ScanQrCode, ScanQrCodeLogic), ground: "black" };
