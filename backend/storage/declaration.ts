type Line = readonly [text: string, y: number, x?: number];

const LINES: readonly Line[] = [
  ["汐岚职选平台：", 390],
  ["现申请变更我公司在贵平台展示的信息，具体如下：", 480, 218],
  ["变更事项：　□ 行业　　□ 企业简称", 790],
  ["我公司承诺以上内容真实、合法，不侵犯他人权益。如有", 1210, 218],
  ["不实，由此产生的一切责任由我公司承担。", 1270],
  ["日期：　　　年　　月　　日", 1600, 640],
];
/** Behind these there is room to write. */
const FIELDS: readonly Line[] = [
  ["企业全称：", 590],
  ["统一社会信用代码：", 690],
  ["变更前：", 890],
  ["变更后：", 990],
  ["变更原因：", 1090],
  ["经办人签字：", 1400, 640],
  ["企业盖章：", 1500, 640],
];

const write = ([text, y, x = 150]: Line) => `<text x="${x}" y="${y}">${text}</text>`;
const underline = ([text, y, x = 150]: Line) => `<path d="M${x + 34 * text.length + 6} ${y + 12}H1090"/>`;

/** The form by which a company declares a change, to be printed, filled in by hand and stamped: A4 at 150 dots an inch. */
export const drawDeclaration = (): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" xml:lang="zh-CN" viewBox="0 0 1240 1754" width="1240" height="1754">` +
  `<path fill="#fff" d="M0 0h1240v1754H0z"/><g font-family="sans-serif" font-size="34" fill="#222">` +
  `<text x="620" y="250" font-size="56" text-anchor="middle">企业信息变更申请书</text>` +
  `${[...LINES, ...FIELDS].map(write).join("")}</g>` +
  `<g stroke="#222" stroke-width="2">${FIELDS.map(underline).join("")}</g></svg>`;
