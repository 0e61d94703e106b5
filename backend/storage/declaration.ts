/** Where each line of the form begins, and as far as it is written upon. */
const FIELDS = [
  ["企业全称", 590],
  ["统一社会信用代码", 690],
  ["变更前", 890],
  ["变更后", 990],
  ["变更原因", 1090],
  ["经办人签字", 1400, 640],
  ["企业盖章", 1500, 640],
] as const;
const TEXTS = [
  ["汐岚职选平台：", 150, 390],
  ["现申请变更我公司在贵平台展示的信息，具体如下：", 218, 480],
  ["变更事项：   □ 行业      □ 企业简称", 150, 790],
  ["我公司承诺以上内容真实、合法，不侵犯他人权益。如有不", 218, 1210],
  ["实，由此产生的一切责任由我公司承担。", 150, 1270],
  ["日期：          年        月        日", 640, 1600],
] as const;

const text = (content: string, x: number, y: number) => `<text x="${x}" y="${y}">${content}</text>`;

/** The form by which a company declares a change, a sheet of A4 at 150 dots an inch: to be printed, filled in by hand and stamped. */
export const drawDeclaration = (): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1240 1754" width="1240" height="1754" font-family="sans-serif" font-size="34" fill="#222">` +
  `<path fill="#fff" d="M0 0h1240v1754H0z"/><text x="620" y="250" font-size="56" text-anchor="middle">企业信息变更申请书</text>` +
  `<g xml:space="preserve">${TEXTS.map(([content, x, y]) => text(content, x, y)).join("")}</g>` +
  FIELDS.map(([label, y, x = 150]) => {
    const start = x + 34 * label.length + 40;
    return `${text(`${label}：`, x, y)}<path stroke="#222" stroke-width="2" d="M${start} ${y + 12}H1090"/>`;
  }).join("") +
  `</svg>`;
