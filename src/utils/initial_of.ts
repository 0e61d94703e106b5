// The first character, by sound, of every initial letter that Chinese syllables have.
const FIRSTS = [..."阿八嚓哒妸发旮哈讥咔垃妈拏噢妑七呥扨它穵夕丫帀"];
const LETTERS = [..."ABCDEFGHJKLMNOPQRSTWXYZ"];
const bySound = new Intl.Collator("zh-CN-u-co-pinyin");
// Place names read otherwise than their first character usually is.
const READ_OTHERWISE: Record<string, string> = {
  重庆市: "C",
  厦门市: "X",
  长治市: "C",
  长春市: "C",
  长沙市: "C",
  长宁区: "C",
};

/** The letter under which a place stands in a list. */
export function initialOf(name: string): string {
  const letter = FIRSTS.findLastIndex((first) => bySound.compare(first, name.charAt(0)) <= 0);
  return READ_OTHERWISE[name] ?? LETTERS[letter] ?? "#";
}
