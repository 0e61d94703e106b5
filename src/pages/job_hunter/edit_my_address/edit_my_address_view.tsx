import { Check } from "lucide-react";
import { observer } from "mobx-react-lite";
import { type ReactNode, useEffect, useLayoutEffect, useRef } from "react";
import { useBackStep, useLogic } from "@/core/navigator_view";
import type { PagedList } from "@/core/paged_list";
import type { MapAroundDatum } from "@/model/map_around_model";
import { MapView } from "@/platform/map/map_view";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { VelmoraImage } from "@/widgets/velmora_image";
import { Spinner } from "@/widgets/velmora_loading";
import { VelmoraSearchBar } from "@/widgets/velmora_search_bar";
import { EditMyAddressLogic } from "./edit_my_address_logic";

const HINT = "输入并选择您当前的地址";

export const EditMyAddressPage = observer(() => {
  const logic = useLogic(EditMyAddressLogic);
  useBackStep(logic.endSearch);
  return (
    <Page title="我的住址" appBar={{ actions: <Done /> }} scrolls={false}>
      <SearchRow />
      <div className="relative flex min-h-0 flex-1 flex-col">
        <PinMap />
        <NearbyList />
        {logic.isSearching && <Results />}
      </div>
    </Page>
  );
});

const Done = observer(() => {
  const { saveAddress, isSaved } = useLogic(EditMyAddressLogic);
  return (
    <button
      type="button"
      className="relative px-4 text-15 text-brand before:absolute before:-inset-12 disabled:text-ink-faint"
      disabled={isSaved}
      onClick={() => void saveAddress.run()}
    >
      完成
    </button>
  );
});

const SearchRow = observer(() => {
  const logic = useLogic(EditMyAddressLogic);
  const field = useRef<HTMLInputElement | HTMLTextAreaElement>(null);
  useEffect(() => {
    if (!logic.isSearching) field.current?.blur();
  }, [logic.isSearching]);
  return (
    <div className="flex shrink-0 items-center px-16 pt-6 pb-10">
      {/* biome-ignore lint/a11y/noStaticElementInteractions: it only watches the field */}
      <div
        className="min-w-0 flex-1"
        onFocus={() => logic.onFocusChange(true)}
        onBlur={() => logic.onFocusChange(false)}
      >
        <VelmoraSearchBar focusNode={field} hintText={HINT} value={logic.text} onChange={logic.mapSearch} />
      </div>
      {logic.isSearching && (
        <button
          type="button"
          className="relative ml-12 text-14 text-ink-soft before:absolute before:-inset-12"
          onClick={logic.endSearch}
        >
          取消
        </button>
      )}
    </div>
  );
});

/** What is to be chosen lies under the pin's point, in the middle. */
const PinMap = observer(() => {
  const logic = useLogic(EditMyAddressLogic);
  return (
    <div className="relative isolate h-260 shrink-0">
      <MapView camera={logic.camera} onCameraSettled={logic.onCameraSettled} />
      <div className="pointer-events-none absolute bottom-1/2 left-1/2 -translate-x-1/2">
        <VelmoraImage source="assets/images/location.svg" width={28} height={36} />
      </div>
      <button
        type="button"
        aria-label="定位"
        className="absolute right-10 bottom-10 size-35 rounded-full shadow-md before:absolute before:-inset-8"
        onClick={logic.toCurrentLocation}
      >
        <VelmoraImage source="assets/images/icon_map_location.svg" width={35} height={35} />
      </button>
    </div>
  );
});

const NearbyList = observer(() => {
  const { nearby, locate } = useLogic(EditMyAddressLogic);
  if (nearby.state === "idle") {
    if (locate.pending)
      return (
        <div className="relative">
          <Waiting />
        </div>
      );
    return <p className="pt-60 text-center text-13 text-ink-faint">{HINT}</p>;
  }
  return <Places list={nearby}>{(place) => <NearbyPlace place={place} />}</Places>;
});

interface PlacesProps<T> {
  list: PagedList<T>;
  children: (place: T) => ReactNode;
}

/** The places stay to be seen while others are on their way; those are then read from the top. */
const Places = observer(<T,>({ list, children }: PlacesProps<T>) => {
  const frame = useRef<HTMLDivElement>(null);
  const [first] = list.rows;
  useLayoutEffect(() => {
    if (first) frame.current!.firstElementChild!.scrollTop = 0;
  }, [first]);
  return (
    <div ref={frame} className="relative flex min-h-0 flex-1 flex-col">
      <PagedListView list={list} refreshOnStart={false} canRefresh={false}>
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

const NearbyPlace = observer(({ place }: { place: MapAroundDatum }) => {
  const logic = useLogic(EditMyAddressLogic);
  const isSelected = place === logic.selected;
  return (
    <button
      type="button"
      aria-pressed={isSelected}
      className="flex w-full items-center px-16 text-left presses-row"
      onClick={() => logic.select(place)}
    >
      <PlaceTexts place={place} isSelected={isSelected} />
    </button>
  );
});

const Results = observer(() => {
  const { results, pick } = useLogic(EditMyAddressLogic);
  return (
    <div className="absolute inset-0 flex flex-col bg-white">
      <Places list={results}>
        {(place) => (
          <button type="button" className="flex w-full px-16 text-left presses-row" onClick={() => pick(place)}>
            <PlaceTexts place={place} />
          </button>
        )}
      </Places>
    </div>
  );
});

interface TextsProps {
  place: Pick<MapAroundDatum, "name" | "address">;
  isSelected?: boolean;
}

const PlaceTexts = ({ place: { name, address }, isSelected = false }: TextsProps) => (
  <span className="flex min-h-64 w-full items-center border-b border-ground py-10">
    <span className="min-w-0 flex-1">
      <span className={`block truncate text-16 ${isSelected ? "text-[#F42F2F]" : ""}`}>{name}</span>
      {address && <span className="mt-4 block truncate text-12 text-ink-faint">{address}</span>}
    </span>
    {isSelected && <Check className="ml-12 size-24 shrink-0 text-[#F42F2F]" />}
  </span>
);
