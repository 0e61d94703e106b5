import { soundOf } from "./sound_of.ts";

/** As many say them: 厨司 is 厨师, 宾 sounds like 冰, l like n, and f like h. */
const soundsOf = (text: string) =>
  [...text]
    .map(soundOf)
    .join("")
    .replace(/(?<=[zcs])h|(?<=[aei]n)g(?![aeiou])/g, "")
    .replace(/l/g, "n")
    .replace(/fu?/g, "hu")
    .replace(/hue(?=[in])/g, "hu");

/** A text with two neighbours in each other's place, for all of them. */
const swapped = (text: string) =>
  Array.from({ length: text.length - 1 }, (_, at) => text.slice(0, at) + text[at + 1] + text[at] + text.slice(at + 2));

/**
 * Names by what is typed for them in a hurry: another letter that sounds so, pinyin, a letter too few, or two that have changed
 * places: 保结 and baojie for 保洁, 服员 for 服务员, 计会 for 会计.
 */
export class Slips {
  private readonly names = new Map<string, Set<string>>();
  /** As many letters as the longest of what is typed for them. */
  private longest = 0;

  constructor(names: Iterable<string>) {
    for (const name of names) {
      if (name.length < 2) continue;
      for (const typed of [name, soundsOf(name)]) this.add(typed, name);
      for (let at = 1; at < name.length; at++) this.add(name.slice(0, at) + name.slice(at + 1), name);
    }
  }

  private add(typed: string, name: string): void {
    this.longest = Math.max(this.longest, typed.length);
    const known = this.names.get(typed);
    if (known) known.add(name);
    else this.names.set(typed, new Set([name]));
  }

  /** The name that has most of the letters, the first of several. */
  meantBy(text: string): string | undefined {
    if (text.length < 2 || text.length > 2 * this.longest) return; // its sounds take half as many letters at least
    const sounds = soundsOf(text);
    const typed = [sounds, text, ...swapped(/^[a-z]+$/.test(text) ? sounds : text)];
    const found = typed.flatMap((one) => [...(this.names.get(one) ?? [])]);
    const alike = (name: string) =>
      [...name].filter((letter) => text.includes(letter)).length + (name.startsWith(text) ? 0.5 : 0);
    return found.reduce<string | undefined>(
      (best, name) => (best && alike(best) >= alike(name) ? best : name),
      undefined,
    );
  }
}
