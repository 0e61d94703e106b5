/*
 * Shows one place on a map with its name, address and a button for directions in a bar below.
 * There is no logic class: the opener's arguments are the whole state, read straight from the
 * layer. A place that isOnMap turns down gets a notice instead of the map, while the bar stays.
 */
import { isOnMap, showDirections } from "@/actions/directions";
import type { PageOf } from "@/core/layer";
import { binding, useLayer } from "@/core/navigator_hooks";
import { MapView } from "@/platform/map/map_view";
import { quote } from "@/shared/sentence";
import { NoDataWidget } from "@/widgets/no_data_widget";
import { Page } from "@/widgets/page";
import { VelmoraImage } from "@/widgets/velmora_image";

/** Three lines. */
const LONGEST = 70;

/** One place on a large map, and the way there. */
export function CompanyAddressPage() {
  const layer = useLayer<PageOf<"/CompanyAddressPage">>();
  const name = layer.args.corporationName ?? "";
  const address = layer.args.address ?? "";
  // Missing coordinates become null, not 0, which would be a real place.
  const place = {
    latitude: layer.args.latitude ?? null,
    longitude: layer.args.longitude ?? null,
  };
  // An empty address leaves the paragraph empty without calling quote. The button's `before` layer
  // reaches 10 past each side, so the 40 wide icon can be tapped over 60.
  const bar = (
    <div className="relative flex h-112 items-start gap-14 bg-white px-14 pt-14 shadow-[0_-2px_10px_rgb(0_0_0/0.05)]">
      <div className="min-w-0 flex-1 select-text">
        <h2 className="truncate text-18">{name}</h2>
        <p className="mt-6 text-12 text-ink-faint">{address && quote(address, LONGEST)}</p>
      </div>
      <button
        type="button"
        aria-label="导航"
        className="relative shrink-0 before:absolute before:-inset-10"
        onClick={() => void showDirections({ name, ...place })}
      >
        <VelmoraImage source="assets/images/to_navigation.svg" width={40} height={40} />
      </button>
    </div>
  );
  return (
    <Page title="公司地址" scrolls={false} footer={bar}>
      {isOnMap(place) ? (
        <MapView camera={{ ...place, zoom: 18 }} markers={[{ id: 0, position: place, element: pin }]} />
      ) : (
        <NoDataWidget title="暂无位置信息" titleSize={13} titleColor="var(--color-ink-soft)" />
      )}
    </Page>
  );
}

const pin = <VelmoraImage source="assets/images/location.svg" width={28} height={36} />;

export const CompanyAddressBinding = binding(CompanyAddressPage);
