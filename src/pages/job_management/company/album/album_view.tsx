/*
 * Shows a company's photos or videos in a grid, with a tile for adding in front, and the save
 * button in the bar. The page, the grid and each cell read the same controller, whose kind
 * supplies the wording and the limits. Taps go back to it as onAdd, look or deleteAlbum, and the
 * grid follows albumList, so unsaved changes show at once.
 */
import { X } from "lucide-react";
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { JMCompanyAlbumModel } from "@/model/company_profile_model";
import { AlbumType, ReviewStatus } from "@/shared/codes";
import { Heading } from "@/widgets/heading";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { BarButton } from "@/widgets/velmora_app_bar";
import { SourceType, VelmoraImage } from "@/widgets/velmora_image";
import { PictureTile } from "../picture_tile";
import { JMEditCompanyPicController } from "./album_logic";
import { VideoStill } from "./video_still";

export const JMEditCompanyPicView = observer(() => {
  const { kind, album, onSave } = useLogic(JMEditCompanyPicController);
  return (
    <Page appBar={{ actions: <BarButton title="保存" onTap={onSave.run} /> }} className="flex flex-col px-24 pb-24">
      <Heading title={`编辑公司${kind.noun}`} note={kind.note} />
      <p className="pt-6 text-13 text-ink-faint">{kind.limit}</p>
      <LoadedView of={album}>{() => <Grid />}</LoadedView>
    </Page>
  );
});

/**
 * The adding tile is there while the draft has room, so deleting an item in a full album brings it
 * back. An unsaved item has no albumId and is keyed by its address; once saved it gets another
 * key, and its cell is mounted anew.
 */
const Grid = observer(() => {
  const { kind, albumList, onAdd } = useLogic(JMEditCompanyPicController);
  return (
    <div className="grid grid-cols-3 gap-14 pt-24">
      {albumList.length < kind.maxCount && (
        <PictureTile title={`添加${kind.noun}`} className="aspect-square w-full" onTap={onAdd.run} />
      )}
      {albumList.map((item) => (
        <Cell key={item.albumId ?? item.fileUrl} item={item} />
      ))}
    </div>
  );
});

/**
 * The buttons for looking and deleting are siblings, as a button may not contain another, and so a
 * tap on the cross does not open the item. canDelete concerns the whole album: with a single photo
 * left, its cross disappears.
 */
const Cell = observer(({ item }: { item: JMCompanyAlbumModel }) => {
  const { kind, canDelete, deleteAlbum, look } = useLogic(JMEditCompanyPicController);
  const { fileUrl, status, failReasonType } = item;
  // A null status marks an item that is not saved yet. A status outside the map gives undefined,
  // and then no shade covers the picture.
  const state =
    status === null ? "待保存" : { [ReviewStatus.waits]: "待审核", [ReviewStatus.refused]: "审核失败" }[status];
  // A photo is requested at a width of 320 through the query on its address, while a video is
  // drawn by VideoStill, which is told whether a label lies over it. The reason for a refusal is
  // cut after two lines. The cross is small, so an unseen layer around it widens the area that
  // takes the tap.
  return (
    <div className="relative aspect-square overflow-hidden rounded-8 bg-ground">
      <button
        type="button"
        aria-label={kind.type === AlbumType.picture ? "查看照片" : "播放视频"}
        className="block size-full"
        onClick={() => look(item)}
      >
        {kind.type === AlbumType.picture ? (
          <VelmoraImage
            source={`${fileUrl}?x-oss-process=image/resize,w_320`}
            sourceType={SourceType.NETIMAGE}
            fit="cover"
            className="size-full"
          />
        ) : (
          <VideoStill url={fileUrl} isPlain={!!state} className="size-full" />
        )}
        {state && (
          <span className="absolute inset-0 flex flex-col items-center justify-center bg-black/50 px-8 text-14 text-white">
            {state}
            {status === ReviewStatus.refused && (
              <span className="line-clamp-2 text-11 text-white/80">{failReasonType}</span>
            )}
          </span>
        )}
      </button>
      {canDelete && (
        <button
          type="button"
          aria-label={`删除${kind.noun}`}
          className="absolute top-4 right-4 flex size-18 items-center justify-center rounded-full bg-black/50 text-white after:absolute after:-inset-10"
          onClick={() => deleteAlbum(item)}
        >
          <X className="size-12" strokeWidth={2.4} />
        </button>
      )}
    </div>
  );
});

/**
 * Joins the view and its controller, which the grid and the cells also reach through useLogic.
 */
export const JMEditCompanyPicBinding = binding(JMEditCompanyPicView, JMEditCompanyPicController);
