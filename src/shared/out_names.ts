interface Named {
  realName?: string | null;
  nickName?: string | null;
  sex?: number | null;
}

/** By sex; somebody who has not said theirs may take either. */
const titles: Record<string, string[]> = { 0: ["先生"], 1: ["女士"] };

/**
 * The names under which talents may see a recruiter: the full one, and the family name with a title. Who has no legal name on
 * record goes by their own.
 */
export function outNames({ realName, nickName, sex }: Named): string[] {
  const name = realName || nickName || "";
  const [family] = name;
  return family ? [name, ...(titles[String(sex)] ?? ["女士", "先生"]).map((title) => family + title)] : [];
}
