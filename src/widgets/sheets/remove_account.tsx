/*
 * Asks for confirmation and closes its layer with a boolean, one for each button.
 */
import { useLayer } from "@/core/navigator_hooks";
import { faintLook, VelmoraLongButton } from "../velmora_long_button";
import { TitledSheet } from "./titled_sheet";

/** The last question before an account goes: true to go on, false to think again. */
export function RemoveAccount() {
  const layer = useLayer();
  // There is no close mark here. False differs from the null of a sheet left otherwise:
  // showRemoveAccountSheet closes the asking page on false alone.
  return (
    <TitledSheet
      title="账户注销"
      isLeft
      canClose={false}
      height={230}
      footer={
        <>
          <VelmoraLongButton title="我再想想" onPressed={() => layer.close(false)} />
          <VelmoraLongButton
            title="确认注销此账户"
            className="w-auto flex-none px-16"
            {...faintLook}
            onPressed={() => layer.close(true)}
          />
        </>
      }
    >
      <p className="text-14 leading-21 text-ink-soft">
        个人账户一旦注销将不可撤销，账户内所有信息和数据将无法找回。请确认是否要注销账号？
      </p>
    </TitledSheet>
  );
}
