import { binding } from "@/core/layer";
import { PictureViewerPage } from "./picture_viewer_view";

/** Opened with `urls`, and with `index` when it starts at another than the first. */
export const PictureViewerBinding = { ...binding(PictureViewerPage), ground: "black" };
