import { Plus, X } from "lucide-react";
import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import { UploadUtils } from "@/actions/upload_utils";
import { choosePhotos } from "../sheets/cameras_and_albums_bottom";
import { VelmoraLoading } from "../velmora_loading";
import { VelmoraToast } from "../velmora_toast";
import { PhotoTile } from "./photo_tile";
import { PhotoUploads, type Store } from "./photo_uploads";

interface Props {
  maxCount: number;
  /** The addresses of the stored photos, after every change. */
  onChanged: (addresses: string[]) => void;
  /** Where they go; evidence otherwise. */
  store?: Store;
}

/** From here on there is no tile to add another, whatever the form allows. */
const MOST_TILES = 6;

/** Attaches photos to a form. While one is being stored the screen waits, so no form goes without it. */
export const ImageMultiWidget = observer(({ maxCount, onChanged, store = UploadUtils.uploadReport }: Props) => {
  const [photos] = useState(() => new PhotoUploads(maxCount, store));
  useEffect(() => {
    photos.onChanged = onChanged;
  }, [photos, onChanged]);

  const add = async () => {
    (document.activeElement as HTMLElement | null)?.blur();
    if (photos.room <= 0) return VelmoraToast.show(`最多只能上传${maxCount}张图片`);
    const files = await choosePhotos();
    const fitting = Math.min(files.length, photos.room);
    if (fitting > 0) await VelmoraLoading.sending((transfer) => photos.add(files, transfer), fitting);
  };

  return (
    <div className="flex flex-wrap gap-10">
      {photos.addresses.length < MOST_TILES && (
        <button
          type="button"
          aria-label="添加图片"
          className="flex size-70 items-center justify-center rounded-4 bg-white text-ink-faint/40"
          onClick={add}
        >
          <Plus className="size-30" strokeWidth={1.5} />
        </button>
      )}
      {photos.addresses.map((address) => (
        <div key={address} className="relative size-70">
          <PhotoTile address={address} />
          <button
            type="button"
            aria-label="删除图片"
            className="absolute top-0 right-0 flex size-16 items-center justify-center rounded-10 bg-black/60 text-white after:absolute after:-inset-8"
            onClick={() => photos.remove(address)}
          >
            <X className="size-12" />
          </button>
        </div>
      ))}
    </div>
  );
});
