import { soundOf } from "./sound_of.ts";

// Characters that sound otherwise where a place's name begins with them: 长城, 重庆, and 翟各庄 after the Zhai family.
const IN_PLACES: Record<string, string> = {
  泊: "B",
  长: "C",
  重: "C",
  番: "P",
  仇: "Q",
  厦: "X",
  么: "Y",
  查: "Z",
  翟: "Z",
};

/** The letter under which a place stands in a list. */
export function initialOf(name: string): string {
  const first = name.charAt(0);
  const [letter = ""] = soundOf(first).toUpperCase();
  return IN_PLACES[first] ?? (/[A-Z]/.test(letter) ? letter : "#");
}
