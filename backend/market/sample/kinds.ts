import { type Occupation, posts } from "../../reference/occupations.ts";

/**
 * The last kind of work of each trade when the sample town was drawn. All of it comes from one row of chances, so that one kind more
 * among these would give everybody another life. Later kinds need no entry: their posts and people are drawn after all others.
 */
const LAST = `
10111 10211 10308 10409 10509 10608 20109 20206 20307 30111 30216 30306 30404 30504 40111 40211 40309 40407 40504 40603
50109 50210 50306 50409 60109 60204 60323 60424 60503 70112 70217 70307 70406 70505 80110 80208 80308 90116 100115 100213
100309 100406 100507 100604 100705 100811 100906 101009 101106 101205 101317 101416 101512 101609 101704 110110 110208
110312 120108 120204 130110 130210 130326 130404 140136 140212 140308 140414 150108 150222 150321 150407 150508 150611
150704 150806 150903 160109 160215 160327 160408 160517 160611 160707 160811 170137 170212 170310 170405 170513 180129
180208 180306 180411 180508 190116 190210 190308 200108 200215 200313 210121 210209 210314 220109 220207 220306 230114
230208 230306 240112 240207 240310 240405 240507 250115 260110 260211 270103 270208
`;

const tradeIn = (code: number) => Math.floor(code / 100);
const last = new Map(
  LAST.trim()
    .split(/\s+/)
    .map((code) => [tradeIn(Number(code)), Number(code)]),
);

export const isLater = ({ code }: Occupation) => code > (last.get(tradeIn(code)) ?? 0);
/** Wherever their lines stand now. */
export const byCode = (one: { code: number }, other: { code: number }) => one.code - other.code;

export const laterKinds = posts.filter(isLater);
export const drawnKinds = posts.filter((kind) => !isLater(kind)).sort(byCode);
/** Those of a kind's trade. */
export const drawnBeside = ({ code }: Occupation) => drawnKinds.filter((kind) => tradeIn(kind.code) === tradeIn(code));
