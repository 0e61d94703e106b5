import { anyText, record } from "@/core/record";
import { id } from "./fields";

export class CorporationModel extends record({ corporationId: id, corporationName: anyText }) {}
