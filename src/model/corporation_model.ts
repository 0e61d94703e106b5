/*
 * Pairs a company's id with its name, and nothing more.
 */
import { anyText, id, record } from "@/core/record";

export class CorporationModel extends record({ corporationId: id, corporationName: anyText }) {}
