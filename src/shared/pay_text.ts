/** Pay as text, without its unit: "200-300", or "200" where it is one sum. */
export const payText = (lowest: number, highest: number): string =>
  lowest === highest ? String(lowest) : `${lowest}-${highest}`;
