/*
 * Shows a picture message in a frame sized from the width and height that the message itself
 * gives, so the rows below need not move when the picture arrives. A tap opens the viewer. While
 * `history` has a transfer for the message, `Progress` covers the picture, follows the transfer's
 * share and takes the taps in its place.
 */
import { ImageIcon, X } from "lucide-react";
import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_hooks";
import type { Transfer } from "@/platform/media/transfer";
import { AppNavigator } from "@/routes/app_navigator";
import { unit } from "@/widgets/unit";
import { SourceType, VelmoraImage } from "@/widgets/velmora_image";
import { ChatSendController } from "../chat_send_controller";
import { type CellProps, Said } from "./cell";

const WIDTH = 150;
/** Of a longer picture the bubble shows the middle. */
const HEIGHT = 450;

/** The room that a picture takes before it is there; a finger still finds a tiny one, and one of unknown size is square. */
function roomFor(width: number | null, height: number | null) {
  // Zero counts as unknown too, which keeps it out of the division below.
  if (!width || !height) return { width: WIDTH, height: WIDTH };
  const shown = Math.min(WIDTH, Math.max(40, width));
  // The height follows the shown width, not the real one: 600 by 400 gives 150 by 100, while 1 by
  // 100,000,000 is widened to 40 and cut off at 450.
  return { width: shown, height: Math.min(HEIGHT, Math.max(40, (shown * height) / width)) };
}

export const ChatListImgView = observer(({ message }: CellProps) => {
  const transfer = useLogic(ChatSendController).history.transferOf(message);
  const { width, height } = roomFor(message.width, message.height);
  return (
    <Said message={message}>
      <div
        className="relative flex overflow-hidden rounded-8 bg-black/5 outline-1 -outline-offset-1 outline-line"
        style={{ width: unit(width), height: unit(height) }}
      >
        <ImageIcon className="absolute inset-0 m-auto size-24 text-black/15" strokeWidth={1.6} />
        <button
          type="button"
          className="relative flex"
          onClick={() => void AppNavigator.toPictureViewer([message.url ?? ""])}
        >
          <span className="sr-only">查看图片</span>
          <VelmoraImage
            source={message.url}
            sourceType={SourceType.NETIMAGE}
            width={width}
            height={height}
            fit="cover"
          />
        </button>
        {transfer && <Progress transfer={transfer} />}
      </div>
    </Said>
  );
});

/**
 * The way round a circle of radius 15, about 94.2, so it must change along with `r`. The dash
 * covers `share` of it, about 37.7 at 0.4, and the gap is a full round, so no second dash appears.
 */
const LENGTH = 2 * Math.PI * 15;

/** How far a picture is on its way out; until it is out, a tap calls it off. */
const Progress = observer(({ transfer }: { transfer: Transfer }) => (
  <button
    type="button"
    aria-label="取消发送"
    disabled={transfer.share === 1}
    className="absolute inset-0 flex animate-late items-center justify-center bg-black/40 text-white"
    onClick={transfer.cancel}
  >
    <svg
      viewBox="0 0 34 34"
      className="size-34 -rotate-90"
      fill="none"
      stroke="currentColor"
      strokeWidth="2.4"
      aria-hidden="true"
    >
      <circle cx="17" cy="17" r="15" opacity="0.3" />
      <circle cx="17" cy="17" r="15" strokeLinecap="round" strokeDasharray={`${transfer.share * LENGTH} ${LENGTH}`} />
    </svg>
    {transfer.share < 1 && <X className="absolute size-16" />}
  </button>
));
