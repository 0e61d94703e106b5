/*
 * Joins the red envelope page to the logic it reads.
 */
import { binding } from "@/core/layer";
import { RedEnvelopeLogic } from "./red_envelope_logic";
import { RedEnvelopePage } from "./red_envelope_view";

export const RedEnvelopeBinding = binding(RedEnvelopePage, RedEnvelopeLogic);
