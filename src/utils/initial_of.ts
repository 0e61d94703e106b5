// The first character, by sound, of every initial letter that Chinese syllables have.
const FIRSTS = [..."阿八嚓哒妸发旮哈讥咔垃妈拏噢妑七呥仨他穵夕丫帀"];
const LETTERS = [..."ABCDEFGHJKLMNOPQRSTWXYZ"];
export const bySound = new Intl.Collator("zh-CN-u-co-pinyin");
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
  const letter = FIRSTS.findLastIndex((other) => bySound.compare(other, first) <= 0);
  return IN_PLACES[first] ?? LETTERS[letter] ?? "#";
}
