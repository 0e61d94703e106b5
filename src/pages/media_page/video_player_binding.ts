import { binding } from "@/core/layer";
import { VideoPlayerPage } from "./video_player_view";

/** Opened with `url`. */
export const VideoPlayerBinding = { ...binding(VideoPlayerPage), ground: "black" };
