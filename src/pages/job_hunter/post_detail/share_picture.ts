/*
 * Draws a job post as a JPEG card on a canvas that is never put on the page. Ground and white
 * panel come first, then the texts and the logo, since what is drawn later covers what was there.
 * Pen works in the drawing's pixels, which the context's scale turns into real ones.
 */
import { asset } from "@/assets";
import { DictionaryEnum } from "@/common/dictionary_enum";
import { nameOf } from "@/controller/dictionary_controller";
import type { PostInfoModel } from "@/model/post_info_model";
import { joined, salaryOf, UNLIMITED } from "@/widgets/posts/post_texts";

/** The size of a shared card, in the drawing's pixels, and how many real ones each of them is. */
const [WIDTH, HEIGHT, SHARPNESS] = [375, 300, 2.4];

/** What others see of a shared post: a card with what matters most, under the app's name. */
export async function drawSharePicture(post: PostInfoModel): Promise<Blob> {
  const canvas = document.createElement("canvas");
  // Gives 900 by 720 real pixels. Setting the size resets the context, so it has to come before
  // the scale and before Pen sets its baseline.
  [canvas.width, canvas.height] = [WIDTH * SHARPNESS, HEIGHT * SHARPNESS];
  const context = canvas.getContext("2d")!;
  context.scale(SHARPNESS, SHARPNESS);
  const pen = new Pen(context);

  const ground = context.createLinearGradient(0, 0, WIDTH, HEIGHT);
  ground.addColorStop(0, "#F32E2E");
  ground.addColorStop(1, "#FF7979");
  pen.box(0, 0, WIDTH, HEIGHT, 0, ground);
  pen.box(16, 16, WIDTH - 32, 218, 14, "white");

  // What follows hangs on the title's end. Two lines end at 40 + 2 * 31.2 = 102.4, which puts the
  // wishes at 148.4, still above the rule at 184.
  const bottom = pen.text(post.title ?? "", 34, 40, { size: 24, weight: 600, lines: 2 });
  const salary = salaryOf(post);
  pen.text(salary, 34, bottom + 10, { size: 22, weight: 600, color: "#F42F2F" });
  const wishes = [
    joined(post.province, post.city),
    nameOf(post.experience, DictionaryEnum.experience),
    nameOf(post.background, DictionaryEnum.education),
  ];
  pen.text(wishes.filter((wish) => wish && wish !== UNLIMITED).join("  |  "), 34, bottom + 46, {
    size: 14,
    color: "#666666",
  });
  pen.box(34, 184, WIDTH - 68, 0.5, 0, "#DDDDDD");
  pen.text(post.corporationName ?? "", 34, 198, { size: 15, color: "#333333" });

  // drawImage needs a loaded picture, hence the wait. If the logo can't be loaded, the whole
  // drawing fails.
  context.drawImage(await load(asset("assets/images/logo.svg")), 24, 249, 36, 36);
  pen.text("汐岚职选", 70, 258, { size: 18, weight: 600, color: "white" });
  // toBlob answers by callback, with null when it can't encode; the promise turns that into a
  // rejection.
  return new Promise((resolve, reject) =>
    canvas.toBlob((blob) => (blob ? resolve(blob) : reject(new Error("No picture came out"))), "image/jpeg", 0.9),
  );
}

async function load(address: string): Promise<HTMLImageElement> {
  const picture = new Image();
  picture.src = address;
  await picture.decode();
  return picture;
}

interface Look {
  size: number;
  weight?: number;
  color?: string;
  lines?: number;
}

class Pen {
  /**
   * A canvas doesn't inherit the page's font, so its name is read once here.
   */
  private readonly font = getComputedStyle(document.body).fontFamily;

  constructor(private readonly context: CanvasRenderingContext2D) {
    // Makes every y the upper edge of a text instead of its baseline.
    context.textBaseline = "top";
  }

  box(x: number, y: number, width: number, height: number, radius: number, fill: string | CanvasGradient) {
    this.context.fillStyle = fill;
    this.context.beginPath();
    this.context.roundRect(x, y, width, height, radius);
    this.context.fill();
  }

  /** Breaks what is too wide, and ends the last line with dots. Returns where it ends. */
  text(text: string, x: number, y: number, { size, weight = 400, color = "#333333", lines = 1 }: Look): number {
    this.context.font = `${weight} ${size}px ${this.font}`;
    this.context.fillStyle = color;
    // Leaves 34 free on the right: a text at x = 34 gets 307.
    const width = WIDTH - x - 34;
    let rest = text;
    let top = y;
    // An empty text draws nothing and returns y unchanged. The dots make part longer than what it
    // took, but only on the last line, after which rest isn't used.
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
    // Keeps at least one character, so that each line takes something off the rest.
    while (length > 1 && this.context.measureText(text.slice(0, length) + end).width > width) length--;
    return text.slice(0, length) + end;
  }
}
