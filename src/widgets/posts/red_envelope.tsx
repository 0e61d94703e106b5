import { SourceType, VelmoraImage } from "../velmora_image";
import "./red_envelope.css";

/** Marks a post that pays for coming to the interview; in one colour where it no longer does. */
export const RedEnvelope = ({ color }: { color?: string }) => (
  <VelmoraImage
    source="assets/images/red_packet.png"
    sourceType={SourceType.IMAGE}
    width={15}
    height={18}
    color={color}
    alt="红包岗"
    className="red-envelope"
  />
);
