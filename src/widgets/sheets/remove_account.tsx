import { SheetTitle, useLayer } from "@/core/navigator_view";
import { VelmoraLongButton } from "../velmora_long_button";
import { BaseBottomWidget } from "./base_bottom_widget";

/** The last question before an account goes: true to go on, false to think again. */
export function RemoveAccount() {
  const layer = useLayer();
  return (
    <BaseBottomWidget maxHeight={230} className="px-24 pt-20 pb-33">
      <SheetTitle className="text-18 font-semibold">账户注销</SheetTitle>
      <p className="mt-22 text-14 leading-21 text-ink-soft">
        个人账户一旦注销将不可撤销，账户内所有信息和数据将无法找回。请确认是否要注销账号？
      </p>
      <div className="mt-auto flex gap-16">
        <VelmoraLongButton title="我再想想" className="flex-1" onPressed={() => layer.close(false)} />
        <VelmoraLongButton
          title="确认注销此账户"
          className="w-auto! px-16"
          useGradient={false}
          bgColor="transparent"
          textColor="#999999"
          border="0.5px solid var(--color-line)"
          onPressed={() => layer.close(true)}
        />
      </div>
    </BaseBottomWidget>
  );
}
