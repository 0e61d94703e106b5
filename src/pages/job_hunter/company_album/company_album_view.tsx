import { Tabs } from "@base-ui/react/tabs";
import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_view";
import type { CompanyAlbum } from "@/model/company_detail_model";
import { EmptyList } from "@/widgets/no_data_widget";
import { Page } from "@/widgets/page";
import { SourceType, VelmoraImage } from "@/widgets/velmora_image";
import { type AlbumTabType, CompanyAlbumLogic } from "./company_album_logic";

export const CompanyAlbumPage = observer(() => {
  const logic = useLogic(CompanyAlbumLogic);
  return (
    <Page title="公司相册" scrolls={false}>
      <Tabs.Root
        value={logic.albumTabType}
        onValueChange={(type: AlbumTabType) => {
          logic.albumTabType = type;
        }}
        className="flex min-h-0 flex-1 flex-col"
      >
        <Tabs.List className="flex h-44 shrink-0">
          {logic.tabList.map(({ type, name }) => (
            <Tabs.Tab
              key={type}
              value={type}
              className="flex-1 text-15 text-ink-faint outline-none transition-colors data-active:text-ink"
            >
              {name}
            </Tabs.Tab>
          ))}
        </Tabs.List>
        {logic.tabList.map(({ type, items }) => (
          <Tabs.Panel
            key={type}
            value={type}
            keepMounted
            className="no-scrollbar min-h-0 flex-1 overflow-y-auto overscroll-contain px-24 pt-17 pb-24 outline-none"
          >
            {items.length === 0 && <EmptyList />}
            <div className="grid grid-cols-3 gap-14">
              {items.map((item, at) => (
                <Cell key={at} item={item} onTap={() => logic.jumpToPlayMedia(item)} />
              ))}
            </div>
          </Tabs.Panel>
        ))}
      </Tabs.Root>
    </Page>
  );
});

const Cell = ({ item, onTap }: { item: CompanyAlbum; onTap: () => void }) => {
  const isPicture = item.type === 1;
  return (
    <button
      type="button"
      aria-label={isPicture ? "查看照片" : "播放视频"}
      className="relative aspect-square active:opacity-80"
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
