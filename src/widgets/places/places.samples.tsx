/*
 * Shows the picker and the preview with fixed coordinates. The button opens a page whose logic
 * owns one `PlaceChoice`; confirming takes the choice, turns it into a text and closes the page
 * with it, and that text is what the awaiting `openPage` hands back to be shown.
 */
import { useState } from "react";
import { AMapService } from "@/controller/amap_service";
import type { Layer, Logic } from "@/core/layer";
import { find, navigator, put } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { Page } from "../page";
import { VelmoraLongButton } from "../velmora_long_button";
import { VelmoraToast } from "../velmora_toast";
import { PlaceChoice } from "./place_choice";
import { PlacePicker } from "./place_picker";
import { PlacePreview } from "./place_preview";

export const title = "地图选点";

class SampleLogic implements Logic {
  /**
   * Has to be set before `confirm` runs, which closes the page through it.
   */
  page!: Layer;
  readonly choice = new PlaceChoice();

  onInit() {
    if (!find.optional(AMapService)) put(new AMapService()); // the samples open without the app's start
    this.choice.open({ latitude: 39.9829, longitude: 117.0783 });
  }

  confirm = async () => {
    // Without a chosen place the page stays open. Otherwise the text has the longitude first, such
    // as 汀禾大厦（117.0783, 39.9829）.
    const chosen = await this.choice.take();
    if (chosen) this.page.close(`${chosen.place.name}（${chosen.longitude}, ${chosen.latitude}）`);
  };
}

const Sample = binding(() => {
  const { choice, confirm } = useLogic(SampleLogic);
  return (
    <Page title="工作地址" scrolls={false} footer={<VelmoraLongButton title="确定" onPressed={confirm} />}>
      <PlacePicker choice={choice} hint="请输入办公大楼，例：汀禾大厦" />
    </Page>
  );
}, SampleLogic);

/**
 * Leaving the page without a result gives no text, and `?? place` then keeps the one shown before.
 */
export default () => {
  const [place, setPlace] = useState("未选择");
  return (
    <>
      <VelmoraLongButton
        title="选择地点"
        onPressed={async () => setPlace((await navigator.openPage<string>(Sample)) ?? place)}
      />
      <p className="py-10 text-12">{place}</p>
      <PlacePreview
        place={{ latitude: 39.9829, longitude: 117.0783 }}
        address="汀禾大厦"
        onTap={() => VelmoraToast.show("打开地图")}
      />
    </>
  );
};
