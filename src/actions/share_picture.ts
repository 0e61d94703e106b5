import { asset } from "@/assets/index";
import { pause } from "@/core/pause";
import { loadPicture } from "@/platform/media/load_picture";
import { drawQrCode } from "./qr_code";

/** The card's size, and the pixel ratio. */
const [WIDTH, HEIGHT, SHARPNESS] = [375, 300, 2.4];

/** In milliseconds: phones open the share sheet only soon after a tap. */
const TIMEOUT = 2000;

/** In pixels, of each square of the code: chat apps compress the image, and others read it from a phone's screen. */
const SQUARE = 7;

export interface SharedCard {
  title: string;
  /** In red below the title. */
  accent: string;
  facts: readonly (string | null | undefined)[];
  /** At the bottom. */
  owner: string;
  /** An image in the corner. */
  logo?: string | null;
}

/** Draws the image of a shared card, with a code that leads to `address`. */
export async function drawSharePicture(card: SharedCard, address: string): Promise<Blob> {
  const { title, accent, facts, owner, logo } = card;
  const canvas = document.createElement("canvas");
  [canvas.width, canvas.height] = [WIDTH * SHARPNESS, HEIGHT * SHARPNESS];
  const context = canvas.getContext("2d")!;
  context.scale(SHARPNESS, SHARPNESS);
  const pen = new Pen(context);

  const ground = context.createLinearGradient(0, 0, WIDTH, HEIGHT);
  ground.addColorStop(0, "#F32E2E");
  ground.addColorStop(1, "#FF7979");
  pen.box(0, 0, WIDTH, HEIGHT, 0, ground);
  pen.box(16, 16, WIDTH - 32, 218, 14, "white");

  // Without the logo if it is slow, or CORS forbids it.
  const corner = logo ? await Promise.race([loadPicture(logo), pause(TIMEOUT)]).catch(() => null) : null;
  if (corner) context.drawImage(corner, WIDTH - 90, 36, 56, 56);
  const bottom = pen.text(title, 34, 40, { size: 24, weight: 600, lines: 2, right: corner ? 104 : 34 });
  pen.text(accent, 34, bottom + 10, { size: 22, weight: 600, color: "#F42F2F" });
  pen.text(facts.filter(Boolean).join("  |  "), 34, bottom + 46, { size: 14, color: "#666666" });
  pen.box(34, 176, WIDTH - 68, 0.5, 0, "#DDDDDD");

  const code = drawQrCode(address, SQUARE);
  const size = code.width / SHARPNESS;
  const [left, top] = [WIDTH - 22 - size, HEIGHT - 18 - size];
  pen.box(left - 6, top - 6, size + 12, size + 12, 14, "white");
  context.drawImage(code, left, top, size, size);
  pen.text(owner, 34, 188, { size: 15, color: "#333333", lines: 2, right: WIDTH - left + 6 });

  context.drawImage(await loadPicture(asset("assets/images/logo.svg")), 24, 249, 36, 36);
  pen.text("汐岚职选", 70, 248, { size: 18, weight: 600, color: "white" });
  pen.text("扫码查看", 70, 273, { size: 12, color: "white" });
  return new Promise((resolve, reject) =>
    canvas.toBlob((blob) => (blob ? resolve(blob) : reject(new Error("No picture came out"))), "image/jpeg", 0.9),
  );
}

interface Look {
  size: number;
  weight?: number;
  color?: string;
  lines?: number;
  /** The margin on the right. */
  right?: number;
}

class Pen {
  private readonly font = getComputedStyle(document.body).fontFamily;

  constructor(private readonly context: CanvasRenderingContext2D) {
    context.textBaseline = "top";
  }

  box(x: number, y: number, width: number, height: number, radius: number, fill: string | CanvasGradient) {
    this.context.fillStyle = fill;
    this.context.beginPath();
    this.context.roundRect(x, y, width, height, radius);
    this.context.fill();
  }

  /** Wraps the text, with an ellipsis on the last line. Returns its bottom. */
  text(
    text: string,
    x: number,
    y: number,
    { size, weight = 400, color = "#333333", lines = 1, right = 34 }: Look,
  ): number {
    this.context.font = `${weight} ${size}px ${this.font}`;
    this.context.fillStyle = color;
    const width = WIDTH - x - right;
    let rest = text;
    let top = y;
    for (let line = 1; rest && line <= lines; line++) {
      const isLast = line === lines;
      const part = this.fitting(rest, width, isLast);
      this.context.fillText(part, x, top);
      rest = rest.slice(part.length);
      top += size * 1.3;
    }
    return top;
  }

  private fitting(text: string, width: number, isLast: boolean): string {
    if (this.context.measureText(text).width <= width) return text;
    const end = isLast ? "…" : "";
    let length = text.length;
    while (length > 1 && this.context.measureText(text.slice(0, length) + end).width > width) length--;
    return text.slice(0, length) + end;
  }
}
