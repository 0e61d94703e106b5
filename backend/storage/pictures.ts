import { drawQrCode } from "./qr_code.ts";

/**
 * Pictures drawn on the spot, so that sample data has faces, logos and photos without image files:
 * "/storage/sample/<avatar | logo | photo>/<any name>.svg". The same name always gives the same picture.
 */
const SKINS = ["#f6d3b8", "#f1c6a0", "#e9b78e", "#fbe0cc"];
const HAIRS = ["#2c2430", "#4a3228", "#1f2933", "#6b4a35"];
const SHIRTS = ["#f2665f", "#4f8fe6", "#3fb08f", "#f0a33f", "#8b74d6", "#5b6b7f"];
const GROUNDS = ["#ffe9e6", "#e3eefe", "#e0f4ee", "#fdf1dd", "#ece7fa", "#e9edf2"];

const numberOf = (name: string) =>
  [...name].reduce((sum, letter) => (sum * 31 + (letter.codePointAt(0) ?? 0)) >>> 0, 7);
const choose = (list: readonly string[], number: number) => list[number % list.length] as string;
const escapeXml = (text: string) => text.replace(/[&<>"']/g, (letter) => `&#${letter.charCodeAt(0)};`);

const svg = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}">${content}</svg>`;

export function drawAvatar(name: string): string {
  const n = numberOf(name);
  const hair = choose(HAIRS, n >>> 3);
  const skin = choose(SKINS, n >>> 5);
  const long = (n >>> 7) % 2 === 0;
  return svg(
    200,
    200,
    `<rect width="200" height="200" fill="${choose(GROUNDS, n)}"/>` +
      (long ? `<path d="M52 92c0-34 20-56 48-56s48 22 48 56v56H52z" fill="${hair}"/>` : "") +
      `<path d="M30 200c4-38 32-54 70-54s66 16 70 54z" fill="${choose(SHIRTS, n)}"/>` +
      `<path d="M86 128h28v24a14 14 0 0 1-28 0z" fill="${skin}"/>` +
      `<ellipse cx="100" cy="96" rx="34" ry="39" fill="${skin}"/>` +
      `<path d="M64 92c0-30 16-46 37-46s35 16 35 46c-8-6-13-15-15-24-12 11-34 14-46 11-3 4-7 9-11 13z" fill="${hair}"/>` +
      `<g fill="#2f2a33"><circle cx="87" cy="99" r="3.4"/><circle cx="113" cy="99" r="3.4"/></g>` +
      `<path d="M90 115c6 6 14 6 20 0" fill="none" stroke="#b9604f" stroke-width="3" stroke-linecap="round"/>`,
  );
}

export function drawLogo(name: string): string {
  const n = numberOf(name);
  const letters = escapeXml([...name].slice(0, 2).join(""));
  return svg(
    200,
    200,
    `<rect width="200" height="200" fill="${choose(SHIRTS, n)}"/>` +
      `<circle cx="${40 + (n % 120)}" cy="20" r="90" fill="#fff" opacity=".14"/>` +
      `<text x="100" y="103" font-family="PingFang SC, Noto Sans SC, sans-serif" font-size="72" font-weight="600" fill="#fff" text-anchor="middle" dominant-baseline="middle">${letters}</text>`,
  );
}

/** An office building under a sky; stands for any photo. */
export function drawPhoto(name: string): string {
  const n = numberOf(name);
  const tower = (x: number, height: number, colour: string) =>
    `<rect x="${x}" y="${360 - height}" width="120" height="${height}" rx="6" fill="${colour}"/>` +
    Array.from({ length: Math.floor(height / 40) - 1 }, (_, row) =>
      [16, 50, 84]
        .map(
          (dx) =>
            `<rect x="${x + dx}" y="${380 - height + row * 40}" width="20" height="22" fill="#fff" opacity=".55"/>`,
        )
        .join(""),
    ).join("");
  return svg(
    600,
    400,
    `<rect width="600" height="400" fill="${choose(GROUNDS, n)}"/><circle cx="${90 + (n % 400)}" cy="80" r="34" fill="#fff"/>` +
      tower(70, 160 + (n % 90), choose(SHIRTS, n >>> 2)) +
      tower(220, 210 + ((n >>> 4) % 90), choose(SHIRTS, n >>> 4)) +
      tower(370, 150 + ((n >>> 6) % 120), choose(SHIRTS, n >>> 6)) +
      `<rect y="360" width="600" height="40" fill="#cfd8df"/>`,
  );
}

export const drawPoster = () =>
  svg(
    600,
    400,
    `<rect width="600" height="400" fill="#2e3440"/><circle cx="300" cy="200" r="54" fill="#fff" opacity=".9"/><path d="M284 172l46 28-46 28z" fill="#2e3440"/>`,
  );

const SAMPLES: Record<string, (name: string) => string> = { avatar: drawAvatar, logo: drawLogo, photo: drawPhoto };

/** The drawn picture at a storage key, if there is one. */
export function drawnPicture(key: string): string | null {
  if (key === "resource/service_qr.svg") return drawQrCode("汐岚职选企业客服");
  const [, kind = "", name = ""] = /^sample\/(\w+)\/([^/]{1,60})\.svg$/.exec(key) ?? [];
  if (Object.hasOwn(SAMPLES, kind)) return SAMPLES[kind]?.(name) ?? null;
  const [, number] = /^resource\/wechat\/baseimages\/avatar([1-4])\.png$/.exec(key) ?? [];
  return number ? drawAvatar(`platform${number}`) : null;
}
