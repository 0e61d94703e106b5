/** A sheet of A4 at 150 dots an inch. */
const [WIDTH, HEIGHT, MARGIN] = [1240, 1754, 150];

/** The form by which a company declares a change, to be printed, filled in by hand and stamped. */
export async function drawDeclaration(noun: string, company: string): Promise<File> {
  const canvas = document.createElement("canvas");
  [canvas.width, canvas.height] = [WIDTH, HEIGHT];
  const context = canvas.getContext("2d")!;
  const { fontFamily } = getComputedStyle(document.body);
  context.fillStyle = "white";
  context.fillRect(0, 0, WIDTH, HEIGHT);
  context.fillStyle = context.strokeStyle = "#222222";
  context.lineWidth = 2;

  const write = (text: string, x: number, y: number, size = 34) => {
    context.font = `${size}px ${fontFamily}`;
    context.fillText(text, x, y);
    return x + context.measureText(text).width;
  };
  /** A label, and the line on which its answer is written. */
  const field = (label: string, y: number, answer = "", from = MARGIN, to = WIDTH - MARGIN) => {
    const start = write(`${label}：`, from, y) + 6;
    write(answer, start + 14, y);
    context.beginPath();
    context.moveTo(start, y + 12);
    context.lineTo(to, y + 12);
    context.stroke();
  };

  context.textAlign = "center";
  write(`${noun}变更申请书`, WIDTH / 2, 250, 56);
  context.textAlign = "left";
  write("汐岚职选平台：", MARGIN, 390);
  write(`现申请变更我公司在贵平台展示的${noun}，具体如下：`, MARGIN + 68, 470);
  field("企业全称", 590, company);
  field("统一社会信用代码", 690);
  field(`变更前${noun}`, 790);
  field(`变更后${noun}`, 890);
  field("变更原因", 990);
  write("我公司承诺以上内容真实、合法，不侵犯他人权益。如有", MARGIN + 68, 1120);
  write("不实，由此产生的一切责任由我公司承担。", MARGIN, 1180);
  field("经办人签字", 1350, "", 640);
  field("企业盖章", 1450, "", 640);
  write("日期：          年        月        日", 640, 1550);

  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, "image/png"));
  if (!blob) throw new Error("No picture came out");
  return new File([blob], `${noun}变更申请书.png`, { type: blob.type });
}
