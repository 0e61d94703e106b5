import { unit } from "../unit";
import { VelmoraImage } from "../velmora_image";

/** A red tick on what is chosen, an empty circle on the rest. */
export const ChoiceMark = ({ isChosen, size }: { isChosen: boolean; size: number }) =>
  isChosen ? (
    <VelmoraImage source="assets/images/check_mark1.svg" width={size} height={size} />
  ) : (
    <span
      className="inline-block shrink-0 rounded-full border border-[#666666] bg-white align-middle"
      style={{ width: unit(size), height: unit(size) }}
    />
  );
