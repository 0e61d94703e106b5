import { anyText, int, record } from "@/core/record";

export class CorporationModel extends record({ corporationId: int, corporationName: anyText }) {}
