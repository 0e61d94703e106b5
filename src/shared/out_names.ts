import { Sex } from "./codes.ts";

interface Named {
  realName?: string | null;
  nickName?: string | null;
  sex?: number | null;
}

/** Somebody who has not said their sex may take either. */
const titles: Record<string, string[]> = { [Sex.male]: ["先生"], [Sex.female]: ["女士"] };

/**
 * The names under which talents may see a recruiter: the full one, and the family name with a title. Who has no legal name on
 * record goes by their own.
 */
export function outNames({ realName, nickName, sex }: Named): string[] {
  const name = realName || nickName || "";
  const [family] = name;
  return family ? [name, ...(titles[String(sex)] ?? ["女士", "先生"]).map((title) => family + title)] : [];
}
