import { SourceType, VelmoraImage } from "../velmora_image";
import "./red_envelope.css";

/** Marks a post that pays for coming to the interview. */
export const RedEnvelope = () => (
  <VelmoraImage
    source="assets/images/red_packet.png"
    sourceType={SourceType.IMAGE}
    width={15}
    height={18}
    alt="红包岗"
    className="red-envelope"
  />
);
