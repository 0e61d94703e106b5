/*
 * Shows a company's album as swipeable tabs with a grid of three columns in each. Tabs works with
 * positions while the logic keeps a tab type, so the page translates both ways. A tap on a cell
 * goes to the logic, which opens the viewer or the player.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { CompanyAlbum } from "@/model/company_detail_model";
import { AlbumType } from "@/shared/codes";
import { EmptyList } from "@/widgets/no_data_widget";
import { Page } from "@/widgets/page";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { SourceType, VelmoraImage } from "@/widgets/velmora_image";
import { CompanyAlbumLogic } from "./company_album_logic";

export const CompanyAlbumPage = observer(() => {
  const logic = useLogic(CompanyAlbumLogic);
  const { tabList, albumTabType } = logic;
  return (
    <Page title="公司相册" scrolls={false}>
      <Tabs
        index={tabList.findIndex(({ type }) => type === albumTabType)}
        onChanged={(index) => {
          // Looked up in the same tabList the titles were made from: with videos position 0 means
          // VIDEO, without them IMAGE.
          logic.albumTabType = tabList[index]!.type;
        }}
      >
        <TabRow titles={tabList.map(({ name }) => name)} isStretched />
        <TabPages swipes>
          {tabList.map(({ type, items }) => (
            <Grid key={type} items={items} />
          ))}
        </TabPages>
      </Tabs>
    </Page>
  );
});

const Grid = observer(({ items }: { items: CompanyAlbum[] }) => {
  // Can be taken off the logic and called alone because the logic binds its methods with autoBind.
  const { jumpToPlayMedia } = useLogic(CompanyAlbumLogic);
  return (
    <div className="min-h-0 flex-1 scrolls-y px-24 pt-17 pb-24">
      {items.length === 0 && <EmptyList />}
      <div className="grid grid-cols-3 gap-14">
        {items.map((item, at) => (
          <Cell key={at} item={item} onTap={() => jumpToPlayMedia(item)} />
        ))}
      </div>
    </div>
  );
});

const Cell = ({ item, onTap }: { item: CompanyAlbum; onTap: () => void }) => {
  // Whatever isn't a picture is treated as a video: its thumbnail is made from the item's own url,
  // and a play sign is laid over it. jumpToPlayMedia draws the same line, so look and action
  // agree.
  const isPicture = item.type === AlbumType.picture;
  return (
    <button
      type="button"
      aria-label={isPicture ? "查看照片" : "播放视频"}
      className="relative aspect-square"
      onClick={onTap}
    >
      <VelmoraImage
        source={item.url}
        sourceType={isPicture ? SourceType.NETIMAGE : SourceType.VIDEO_THUBNAI}
        fit="cover"
        radius={6}
        className="size-full bg-ground"
      />
      {!isPicture && (
        <span className="absolute inset-0 flex items-center justify-center">
          <VelmoraImage source="assets/images/video_play.svg" width={25} height={25} />
        </span>
      )}
    </button>
  );
};

export const CompanyAlbumBinding = binding(CompanyAlbumPage, CompanyAlbumLogic);
