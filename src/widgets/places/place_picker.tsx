import { Check } from "lucide-react";
import { observer } from "mobx-react-lite";
import { type ReactNode, useEffect, useLayoutEffect, useRef } from "react";
import { useBackHandler } from "@/core/navigator_hooks";
import type { PagedList } from "@/core/paged_list";
import { Spinner } from "@/core/spinner";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import type { MapAroundDatum } from "@/model/map_around_model";
import { MapView } from "@/platform/map/map_view";
import { ListNotice } from "../no_data_widget";
import { PagedListView } from "../paged_list_view";
import { Row } from "../row";
import { VelmoraImage } from "../velmora_image";
import { VelmoraSearchBar } from "../velmora_search_bar";
import type { PlaceChoice } from "./place_choice";

/** How a place is chosen that the search doesn't know. On a map without streets only somebody who is there can say where it is. */
export const wayToPin = (place: string) =>
  EnvConfig.current.hasStreetMap ? `拖动地图，让图钉对准${place}` : `人在${place}时点“定位”，图钉就会对准`;

interface PickerProps {
  choice: PlaceChoice;
  /** What is to be searched for. */
  hint: string;
  /** Below the map: `wayToPin`, and what follows. */
  guide?: string;
  /** Job seekers will go there, which the map says where it can't show more than a street. */
  isForSeekers?: boolean;
  /** Stands below the map, in place of what is near the pin. */
  children?: ReactNode;
}

/** A search by name over a map with a pin and the places near it. Fills a page that does not scroll by itself. */
export const PlacePicker = observer(({ choice, hint, guide, isForSeekers = false, children }: PickerProps) => {
  useBackHandler(choice.endSearch);
  return (
    <>
      <SearchRow choice={choice} hint={hint} />
      <div className="relative flex min-h-0 flex-1 flex-col">
        <PinMap choice={choice} isWarning={isForSeekers && choice.isPinAlone} />
        {guide && <p className="px-16 pt-12 text-12 text-ink-faint">{guide}</p>}
        {children ?? <NearbyPlaces choice={choice} />}
        {choice.isSearching && <Results choice={choice} guide={guide} />}
      </div>
    </>
  );
});

const SearchRow = observer(({ choice, hint }: PickerProps) => {
  const field = useRef<HTMLInputElement | HTMLTextAreaElement>(null);
  useEffect(() => {
    if (!choice.isSearching) field.current?.blur();
  }, [choice.isSearching]);
  return (
    <div className="flex shrink-0 items-center px-16 pt-6 pb-10">
      {/* biome-ignore lint/a11y/noStaticElementInteractions: it only watches the field */}
      <div
        className="min-w-0 flex-1"
        onFocus={() => choice.onFocusChange(true)}
        onBlur={() => choice.onFocusChange(false)}
      >
        <VelmoraSearchBar focusNode={field} hintText={hint} value={choice.text} onChange={choice.mapSearch} />
      </div>
      {choice.isSearching && (
        <button
          type="button"
          className="relative ml-12 text-14 text-ink-soft before:absolute before:-inset-12"
          onClick={choice.endSearch}
        >
          取消
        </button>
      )}
    </div>
  );
});

interface Props {
  choice: PlaceChoice;
}

/** What is to be chosen lies under the pin's point, in the middle. */
const PinMap = observer(({ choice, isWarning }: Props & { isWarning: boolean }) => (
  <div className="relative isolate h-260 shrink-0">
    <MapView camera={choice.camera} ownPosition={choice.here} onCameraSettled={choice.onCameraSettled} />
    <div className="pointer-events-none absolute bottom-1/2 left-1/2 flex -translate-x-1/2 flex-col items-center gap-6">
      {isWarning && (
        <p className="rounded-full bg-white px-14 py-6 text-13 whitespace-nowrap text-brand shadow-md">
          求职者会导航到这里，请确认图钉已对准
        </p>
      )}
      <VelmoraImage source="assets/images/location.svg" width={28} height={36} />
    </div>
    <button
      type="button"
      aria-label="定位"
      className="absolute right-10 bottom-10 flex h-35 items-center rounded-full bg-white text-13 text-ink-soft shadow-md before:absolute before:-inset-8"
      onClick={() => void choice.locate.run()}
    >
      {choice.locate.pending ? (
        <span className="flex size-35 items-center justify-center">
          <Spinner className="size-18 text-brand" />
        </span>
      ) : (
        <VelmoraImage
          source="assets/images/icon_map_location.svg"
          width={35}
          height={35}
          className="[clip-path:circle(45%)]"
        />
      )}
      {!EnvConfig.current.hasStreetMap && <span className="pr-14">定位</span>}
    </button>
  </div>
));

export const NearbyPlaces = observer(({ choice }: Props) => {
  const { nearby, select } = choice;
  if (nearby.state === "idle")
    return (
      <div className="relative">
        <Waiting />
      </div>
    );
  return (
    <Places list={nearby}>
      {(place) => <PlaceRow place={place} isSelected={place === choice.selected} onTap={() => select(place)} />}
    </Places>
  );
});

const Results = observer(({ choice: { results, pick, endSearch }, guide }: Props & Pick<PickerProps, "guide">) => (
  <div className="absolute inset-0 flex flex-col bg-white">
    <Places
      list={results}
      emptyWidget={
        guide && <ListNotice title="没有找到该地点" subtitle={guide} button="在地图上选择" onTap={endSearch} />
      }
    >
      {(place) => <PlaceRow place={place} onTap={() => pick(place)} />}
    </Places>
  </div>
));

interface PlacesProps<T> {
  list: PagedList<T>;
  emptyWidget?: ReactNode;
  children: (place: T) => ReactNode;
}

/** The places stay to be seen while others are on their way; those are then read from the top. */
const Places = observer(<T,>({ list, emptyWidget, children }: PlacesProps<T>) => {
  const frame = useRef<HTMLDivElement>(null);
  const [first] = list.rows;
  useLayoutEffect(() => {
    if (first) frame.current!.firstElementChild!.scrollTop = 0;
  }, [first]);
  return (
    <div ref={frame} className="relative flex min-h-0 flex-1 flex-col">
      <PagedListView list={list} emptyWidget={emptyWidget} refreshOnStart={false} canRefresh={false} className="px-16">
        {children}
      </PagedListView>
      {list.isRefreshing && list.rows.length > 0 && <Waiting />}
    </div>
  );
});

const Waiting = () => (
  <div
    className="pointer-events-none absolute inset-x-0 top-14 flex animate-late justify-center"
    role="status"
    aria-label="加载中"
  >
    <span className="rounded-full bg-white p-7 shadow-md">
      <Spinner className="size-20 text-brand" />
    </span>
  </div>
);

interface PlaceRowProps {
  place: Pick<MapAroundDatum, "name" | "address">;
  isSelected?: boolean;
  onTap: () => void;
}

export const PlaceRow = ({ place: { name, address }, isSelected, onTap }: PlaceRowProps) => (
  <Row aria-pressed={isSelected} onTap={onTap} margin={16} line="border-b border-ground" className="min-h-64 py-10">
    <span className="min-w-0 flex-1">
      <span className={`block truncate text-16 ${isSelected ? "text-brand" : ""}`}>{name}</span>
      {address && <span className="mt-4 block truncate text-12 text-ink-faint">{address}</span>}
    </span>
    {isSelected && <Check className="ml-12 size-24 shrink-0 text-brand" />}
  </Row>
);
