import { own } from "../kit.ts";
import { Random } from "../random.ts";

/**
 * Pictures of the sample world, drawn when asked for: logos, portraits, album scenes and welfare icons.
 * A picture is made of nothing but its name, so the same name always gives the same picture, and its neighbour another.
 */
const numberOf = (name: string) =>
  new Random([...name].reduce((sum, letter) => (sum * 31 + letter.codePointAt(0)!) >>> 0, 7)).int(0, 2 ** 32 - 1);
const choose = <T>(list: readonly T[], number: number): T => list[number % list.length] as T;
const escaped = (text: string) => text.replace(/[&<>"']/g, (letter) => `&#${letter.charCodeAt(0)};`);

const svg = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}">${content}</svg>`;

/** Two ends of a logo's ground. */
const LOGO_GROUNDS = [
  ["#ff7a6b", "#f0433f"],
  ["#5aa9f8", "#2f6fe0"],
  ["#3fc9a4", "#159a78"],
  ["#ffb65c", "#f28a1e"],
  ["#9a86f2", "#6a53d9"],
  ["#58c7d8", "#1f93ad"],
  ["#f58ab0", "#dd4f84"],
  ["#7b8da8", "#475a77"],
  ["#a5c65a", "#6f9a2a"],
  ["#e9a27a", "#c56b3c"],
  ["#6f8cf5", "#3f55cf"],
  ["#4fb783", "#23805a"],
] as const;

/** Quiet shapes behind the letters, one for each company. */
const LOGO_MARKS = [
  `<circle cx="150" cy="44" r="70"/>`,
  `<path d="M0 200L200 0v200z"/>`,
  `<path d="M0 130c50-46 90 30 200-30v100H0z"/>`,
  `<rect x="110" y="-40" width="120" height="120" rx="28" transform="rotate(24 170 20)"/>`,
  `<path d="M100 12l88 50v76l-88 50-88-50V62z"/>`,
];

function drawLogo(name: string): string {
  const [colour = "", ...rest] = name.split("-");
  const letters = rest.join("-").slice(0, 2);
  const n = numberOf(name);
  const [from, to] = choose(LOGO_GROUNDS, Number(colour) || 0);
  const size = letters.length > 1 ? 74 : 108;
  return svg(
    200,
    200,
    `<defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient></defs>` +
      `<rect width="200" height="200" fill="url(#g)"/><g fill="#fff" opacity=".15">${choose(LOGO_MARKS, n)}</g>` +
      `<text x="100" y="104" fill="#fff" font-family="PingFang SC,Noto Sans SC,Noto Sans CJK SC,sans-serif" font-size="${size}" font-weight="600" text-anchor="middle" dominant-baseline="central">${escaped(letters)}</text>`,
  );
}

const SKINS = ["#f8d8c0", "#f3caa8", "#eabb94", "#fce3d2"];
const HAIRS = ["#2b2530", "#3d2c28", "#1f2733", "#59402f"];
const CLOTHES = ["#f2766d", "#5b93e8", "#43b193", "#f2ab4b", "#8f7bdb", "#66758a", "#d96c95"];
const GROUNDS = ["#ffe9e5", "#e2eefe", "#def4ec", "#fdf0da", "#ebe6fb", "#e8edf3"];

/** Hair by sex: what falls behind the face, and what lies over the forehead. */
const HAIRCUTS: Record<"f" | "m", [behind: string, before: string][]> = {
  f: [
    [
      `<path d="M54 96c0-36 18-60 46-60s46 24 46 60v58H54z"/>`,
      `<path d="M65 96c-2-34 14-52 36-52s37 18 34 52c-10-8-17-18-20-28-10 13-32 20-50 28z"/>`,
    ],
    [
      `<path d="M58 92c0-34 17-55 42-55s42 21 42 55c0 16-3 28-8 36H66c-5-8-8-20-8-36z"/>`,
      `<path d="M64 92c0-32 15-48 36-48s36 16 36 48c-6-14-14-21-20-24-14 6-40 4-52 24z"/>`,
    ],
    [
      `<circle cx="100" cy="36" r="17"/><path d="M62 90c0-32 15-50 38-50s38 18 38 50z"/>`,
      `<path d="M65 88c2-28 15-42 35-42s33 14 35 42c-8-16-20-24-35-24s-27 8-35 24z"/>`,
    ],
  ],
  m: [
    ["", `<path d="M63 92c-4-32 12-50 38-50 25 0 40 16 36 50-5-6-8-14-9-22-14 5-38 4-50-4-6 6-11 15-15 26z"/>`],
    ["", `<path d="M64 86c-5-30 14-46 40-44 24 2 36 18 32 44-4-5-7-10-8-16-20 2-40-2-48-8-6 6-12 14-16 24z"/>`],
    ["", `<path d="M64 88c0-30 14-46 36-46s36 16 36 46c-3-10-8-17-14-20H78c-6 3-11 10-14 20z"/>`],
  ],
};

function drawAvatar(name: string): string {
  const n = numberOf(name);
  const skin = choose(SKINS, n >>> 5);
  const hair = choose(HAIRS, n >>> 3);
  const [behind, before] = choose(HAIRCUTS[name.startsWith("f") ? "f" : "m"], n >>> 8);
  const glasses =
    n % 5 === 0
      ? `<g fill="none" stroke="#4a4450" stroke-width="2.4"><circle cx="86" cy="98" r="9.5"/><circle cx="114" cy="98" r="9.5"/><path d="M95.5 98h9"/></g>`
      : "";
  return svg(
    200,
    200,
    `<rect width="200" height="200" fill="${choose(GROUNDS, n)}"/><g fill="${hair}">${behind}</g>` +
      `<path d="M28 200c4-40 34-56 72-56s68 16 72 56z" fill="${choose(CLOTHES, n >>> 2)}"/>` +
      `<path d="M82 146l18 18 18-18z" fill="#fff" opacity=".75"/>` +
      `<path d="M87 126h26v24a13 13 0 0 1-26 0z" fill="${skin}"/><ellipse cx="100" cy="96" rx="34" ry="38" fill="${skin}"/>` +
      `<g fill="${hair}">${before}</g><g fill="#332d38"><circle cx="86" cy="98" r="3.2"/><circle cx="114" cy="98" r="3.2"/></g>` +
      `<g fill="#f08a7c" opacity=".35"><circle cx="78" cy="108" r="6"/><circle cx="122" cy="108" r="6"/></g>` +
      `<path d="M91 115c5 6 13 6 18 0" fill="none" stroke="#b9604f" stroke-width="2.8" stroke-linecap="round"/>${glasses}`,
  );
}

/** Ground, far things, near things, accent. */
const MOODS = [
  ["#fdf3e7", "#f6d9b8", "#e0a878", "#ef7e5c"],
  ["#e9f3fb", "#c4ddf2", "#86b3d8", "#f0a04b"],
  ["#eaf6ef", "#c3e5d1", "#7fbf9c", "#f2c14e"],
  ["#f3eefb", "#dacdf2", "#a791d8", "#f08fa8"],
] as const;

type Mood = (typeof MOODS)[number];

const plant = (x: number, y: number) =>
  `<path d="M${x - 14} ${y}h28l-5 34h-18z" fill="#fff"/><g fill="#6fae85"><ellipse cx="${x}" cy="${y - 26}" rx="9" ry="27"/><ellipse cx="${x - 15}" cy="${y - 16}" rx="7" ry="20" transform="rotate(-32 ${x - 15} ${y - 16})"/><ellipse cx="${x + 15}" cy="${y - 16}" rx="7" ry="20" transform="rotate(32 ${x + 15} ${y - 16})"/></g>`;
const windows = (colour: string) =>
  [60, 240, 420]
    .map(
      (x) =>
        `<rect x="${x}" y="60" width="130" height="130" rx="8" fill="#fff"/><path d="M${x} ${160}l44-40 36 28 50-46v88H${x}z" fill="${colour}" opacity=".5"/>`,
    )
    .join("");
const lamp = (x: number, colour: string) =>
  `<path d="M${x} 0v46" stroke="#8a8f99" stroke-width="3"/><path d="M${x - 26} 66c0-14 12-22 26-22s26 8 26 22z" fill="${colour}"/>`;

const SCENES: Record<string, (mood: Mood, n: number) => string> = {
  office: ([, far, near, accent]) =>
    `${windows(far)}<rect y="330" width="600" height="70" fill="${far}"/>` +
    [70, 250, 430]
      .map(
        (x) =>
          `<rect x="${x}" y="262" width="120" height="10" rx="4" fill="${near}"/><path d="M${x + 10} 272v72M${x + 110} 272v72" stroke="${near}" stroke-width="6"/><rect x="${x + 34}" y="216" width="54" height="36" rx="4" fill="#5c6675"/><path d="M${x + 61} 252v10" stroke="#5c6675" stroke-width="6"/><circle cx="${x + 100}" cy="252" r="8" fill="${accent}"/>`,
      )
      .join("") +
    plant(570, 300),
  meeting: ([, far, near, accent]) =>
    `<rect x="180" y="50" width="240" height="130" rx="10" fill="#fff"/><path d="M205 150l45-40 40 22 50-54 55 30" fill="none" stroke="${accent}" stroke-width="7" stroke-linecap="round" stroke-linejoin="round"/><rect y="330" width="600" height="70" fill="${far}"/>` +
    [110, 210, 310, 410, 490]
      .map((x) => `<rect x="${x - 20}" y="226" width="46" height="64" rx="16" fill="${accent}" opacity=".55"/>`)
      .join("") +
    `<rect x="70" y="270" width="460" height="26" rx="13" fill="${near}"/><path d="M150 296v60M450 296v60" stroke="${near}" stroke-width="12"/>${lamp(120, accent)}${lamp(480, accent)}`,
  street: ([, far, near, accent], n) =>
    `<circle cx="${110 + (n % 380)}" cy="84" r="36" fill="#fff"/>` +
    [30, 170, 320, 460]
      .map((x, nth) => {
        const height = 130 + ((n >>> (nth * 3)) % 110);
        const lights = Array.from({ length: Math.floor(height / 36) - 1 }, (_, row) =>
          [14, 46, 78]
            .map((dx) => `<rect x="${x + dx}" y="${352 - height + row * 36}" width="18" height="20" rx="3"/>`)
            .join(""),
        ).join("");
        return `<rect x="${x}" y="${336 - height}" width="110" height="${height}" rx="8" fill="${nth % 2 ? near : far}"/><g fill="#fff" opacity=".7">${lights}</g>`;
      })
      .join("") +
    `<rect y="336" width="600" height="64" fill="#d8dee5"/><path d="M0 368h600" stroke="#fff" stroke-width="5" stroke-dasharray="34 26"/><rect x="250" y="346" width="74" height="26" rx="10" fill="${accent}"/><g fill="#4b5563"><circle cx="268" cy="374" r="8"/><circle cx="308" cy="374" r="8"/></g>`,
  tea: ([, far, near, accent]) =>
    `<rect x="50" y="70" width="220" height="12" rx="4" fill="${near}"/><rect x="50" y="150" width="220" height="12" rx="4" fill="${near}"/>` +
    [70, 110, 150, 190, 230]
      .map(
        (x, nth) =>
          `<rect x="${x}" y="${nth % 2 ? 40 : 46}" width="22" height="${nth % 2 ? 30 : 24}" rx="5" fill="${nth % 2 ? accent : far}"/><circle cx="${x + 11}" cy="140" r="10" fill="${nth % 2 ? far : accent}"/>`,
      )
      .join("") +
    `${lamp(390, accent)}${lamp(480, accent)}<rect y="330" width="600" height="70" fill="${far}"/><rect x="310" y="220" width="230" height="120" rx="12" fill="${near}"/><rect x="298" y="208" width="254" height="18" rx="9" fill="#fff"/><path d="M390 178h34v18a14 14 0 0 1-14 14h-6a14 14 0 0 1-14-14z" fill="#fff"/><path d="M400 170c-6-10 6-14 0-24M414 170c-6-10 6-14 0-24" stroke="#fff" stroke-width="4" fill="none" stroke-linecap="round"/><circle cx="140" cy="300" r="38" fill="${accent}"/><path d="M140 330v40" stroke="${near}" stroke-width="9"/>`,
  garden: ([, far, near, accent], n) =>
    `<circle cx="${120 + (n % 340)}" cy="90" r="40" fill="#fff"/><path d="M0 290c110-70 190-10 300-50s210-30 300 20v140H0z" fill="${far}"/><path d="M0 336c150-50 330 30 600-24v88H0z" fill="${near}"/>` +
    [90, 200, 420, 520]
      .map(
        (x, nth) =>
          `<path d="M${x} ${300 + (nth % 2) * 24}v-60" stroke="#9c7a5b" stroke-width="8"/><circle cx="${x}" cy="${212 + (nth % 2) * 24}" r="${34 + (nth % 3) * 6}" fill="#79b68d"/>`,
      )
      .join("") +
    `<path d="M270 332h90M282 332v22M348 332v22M270 316h90" stroke="${accent}" stroke-width="8" stroke-linecap="round"/>`,
  works: ([, far, near, accent]) =>
    `<path d="M0 96l100-56v56l100-56v56l100-56v56l100-56v56l100-56v56l100-56v70H0z" fill="${far}"/><rect y="330" width="600" height="70" fill="${far}"/>` +
    [60, 220, 380]
      .map(
        (x) =>
          `<rect x="${x}" y="210" width="120" height="94" rx="10" fill="${near}"/><circle cx="${x + 34}" cy="246" r="15" fill="#fff"/><rect x="${x + 62}" y="234" width="42" height="8" rx="4" fill="#fff"/><rect x="${x + 62}" y="250" width="28" height="8" rx="4" fill="${accent}"/>`,
      )
      .join("") +
    `<rect x="30" y="304" width="540" height="18" rx="9" fill="#5c6675"/>` +
    [80, 200, 320, 440].map((x) => `<rect x="${x}" y="280" width="34" height="24" rx="4" fill="${accent}"/>`).join(""),
};

function drawScene(name: string): string {
  const n = numberOf(name);
  const [kind = ""] = name.split("-");
  const mood = choose(MOODS, n);
  const scene = own(SCENES, kind) ?? SCENES.office;
  return svg(600, 400, `<rect width="600" height="400" fill="${mood[0]}"/>${scene?.(mood, n) ?? ""}`);
}

/** One line drawing for each welfare item, on a 24-unit grid. */
const WELFARE_LINES = [
  "M12 3l8 3v6c0 5-4 8-8 9-4-1-8-4-8-9V6zM8.5 12l2.5 2.5 4.5-5",
  "M4 8h16v12H4zM9 8V5h6v3M12 11v6M9 14h6",
  "M3 12a9 9 0 0 1 18 0zM12 12v6a2 2 0 0 1-4 0M12 3V2",
  "M3 12h4l2-6 4 12 2-6h6",
  "M12 7c-5 0-8 5-8 9 0 3 3 5 8 5s8-2 8-5c0-4-3-9-8-9zM9 3h6l-1.500 4h-3zM9.500 12l2.500 3 2.500-3M12 15v3",
  "M4 20h16M6 20v-6M11 20V10M16 20V5",
  "M4 6h16v14H4zM4 10h16M8 3v4M16 3v4M9 15l2 2 4-4",
  "M3 17l6-6 4 4 8-9M15 6h6v6",
  "M12 3a9 9 0 1 0 9 9M12 7v5l3 2M17 3h4v4",
  "M7 3v7a2 2 0 0 0 4 0V3M9 12v9M16 3c-2 2-2 7 0 9v9",
  "M3 20V6M3 15h18v5M21 15v-2a3 3 0 0 0-3-3H9v5M6 11h.01",
  "M4 11h16a8 8 0 0 1-16 0zM8 7c0-2 2-2 2-4M13 7c0-2 2-2 2-4",
  "M4 15l2-7h12l2 7v4H4zM4 15h16M7.500 17.500h.01M16.500 17.500h.01",
  "M7 2h10v20H7zM11 18h2",
  "M4 5h16v12H4zM4 11h16M7 17v3M17 17v3",
  "M5 9h12v6a5 5 0 0 1-5 5h-2a5 5 0 0 1-5-5zM17 11h2a2 2 0 0 1 0 5h-2M9 3v3M13 3v3",
  "M12 4v2M5 8l1 1M19 8l-1 1M7 15a5 5 0 0 1 10 0M3 15h18M6 19h12",
  "M4 9h16v4H4zM6 13v8h12v-8M12 9v12M12 9c-6 0-5-6-2-5s2 5 2 5 0-4 2-5 4 5-2 5z",
  "M3 20l6-12 4 7 3-4 5 9zM17 5h.01",
  "M4 20h16v-7H4zM8 13V9M12 13V9M16 13V9M4 16c3 2 5-1 8 0s5 1 8 0",
  "M12 4l10 5-10 5L2 9zM6 11v5c3 3 9 3 12 0v-5",
  "M12 3a9 9 0 1 0 0 18 9 9 0 0 0 0-18zM12 7v5l4 2",
];

function drawWelfare(name: string): string {
  const [, look, id] = /^(red|white)(\d+)$/.exec(name) ?? [];
  const colour = look === "white" ? "#ffffff" : "#f42f2f";
  const line = WELFARE_LINES[Number(id) - 1] ?? "";
  return svg(
    24,
    24,
    `<path d="${line}" fill="none" stroke="${colour}" stroke-width="1.5" stroke-linecap="round" stroke-linejoin="round"/>`,
  );
}

const KINDS: Record<string, (name: string) => string> = {
  logo: drawLogo,
  avatar: drawAvatar,
  scene: drawScene,
  welfare: drawWelfare,
};

/** The picture at a storage key such as "drawn/logo/3-云岚.svg", if it is one of these. */
export function drawnPicture(key: string): string | null {
  const [, kind = "", name = ""] = /^drawn\/(\w+)\/([^/]{1,40})\.svg$/.exec(key) ?? [];
  return own(KINDS, kind)?.(name) ?? null;
}
