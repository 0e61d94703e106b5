import { ScanFace } from "lucide-react";
import { useEffect, useRef } from "react";
import { navigator as pages } from "@/core/navigator";
import { useLayer } from "@/core/navigator_hooks";
import { Row } from "@/widgets/row";
import { TitledSheet } from "@/widgets/sheets/titled_sheet";

const ANSWERS = [
  ["验证通过", "是本人", "1000,success"],
  ["验证未通过", "不是本人，或证件号有误", "2006,refused"],
  ["无法使用相机", "", "1001,no camera"],
] as const;

/** In place of the face check: shows the user to themselves, and asks what would come of it. */
export const checkFace = () => pages.openSheet<string>(<FaceStandIn />);

function FaceStandIn() {
  const layer = useLayer();
  const video = useRef<HTMLVideoElement>(null);
  useEffect(() => showUser(video.current!), []);
  return (
    <TitledSheet title="人脸验证（模拟）" className="pb-20">
      <div className="relative mx-auto mt-4 mb-20 flex size-200 items-center justify-center overflow-hidden rounded-full border-4 border-brand/20 bg-ground">
        <ScanFace className="size-80 text-ink-faint/60" strokeWidth={1} />
        <video ref={video} muted playsInline className="absolute inset-0 size-full -scale-x-100 object-cover" />
      </div>
      {ANSWERS.map(([label, hint, answer]) => (
        <Row key={label} onTap={() => layer.close(answer)} className="justify-between py-14">
          <span className="text-15">{label}</span>
          <span className="text-12 text-ink-faint">{hint}</span>
        </Row>
      ))}
    </TitledSheet>
  );
}

/** The front camera's picture, as long as the sheet stands; without a camera the drawing stays. Returns what ends it. */
function showUser(video: HTMLVideoElement): () => void {
  let isOver = false;
  let stream: MediaStream | undefined;
  const end = () => {
    isOver = true;
    for (const track of stream?.getTracks() ?? []) track.stop();
  };
  const look = async () => {
    stream = await navigator.mediaDevices.getUserMedia({ video: { facingMode: "user" } });
    if (isOver) return end();
    video.srcObject = stream;
    await video.play();
  };
  look().catch(() => {});
  return end;
}
