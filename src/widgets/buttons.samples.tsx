/*
 * Lays out buttons, links and bottom bars in one column, so that their looks can be compared and
 * their taps tried. Nothing here keeps state: the handlers show a toast, an alert or the loading
 * sign, and what is passed as on, chosen or disabled stays so after a tap.
 */
import { BarIcon, BottomBar, ChooseAllBar } from "./bottom_bar";
import { FilterButton } from "./filter/filter_button";
import { IconButton } from "./icon_button";
import { SwitchingAccounts } from "./switching_accounts";
import { BarButton } from "./velmora_app_bar";
import { VelmoraDialog } from "./velmora_dialog";
import { VelmoraImage } from "./velmora_image";
import { VelmoraLoading } from "./velmora_loading";
import {
  CancelButtonView,
  ConfirmButtonView,
  faintLook,
  outlinedLook,
  quietLook,
  smallLook,
  VelmoraLongButton,
  whiteLook,
} from "./velmora_long_button";
import { VelmoraToast } from "./velmora_toast";
import { AgreementLink } from "./web_link";

export const title = "按钮与提示";

/**
 * Each look is a set of props and is spread first, so the title and width written after it win.
 * `VelmoraLoading.show` runs at the tap itself, and what it returns is the callback that
 * `setTimeout` runs 2000 ms later; inside one more arrow function, the showing would be put off
 * instead. Both bars reach 16 beyond the column on either side: `BottomBar` takes the negative
 * margin as a class, while `ChooseAllBar` has no `className` and needs a `div` around it.
 */
export default () => (
  <div className="flex flex-col gap-10">
    <VelmoraLongButton
      title="弹窗"
      onPressed={() => VelmoraDialog.showNormalAlert({ title: "提示", content: "确定要继续吗？" })}
    />
    <VelmoraLongButton title="不可用" enabled={false} onPressed={() => VelmoraToast.show("请先填写完整")} />
    <div className="flex justify-between">
      {Object.entries({ 次要: quietLook, 白底: whiteLook, 描边: outlinedLook, 淡化: faintLook, 小: smallLook }).map(
        ([title, look]) => (
          <VelmoraLongButton
            key={title}
            {...look}
            title={title}
            className="w-64"
            onPressed={() => VelmoraToast.show(title)}
          />
        ),
      )}
    </div>
    <ConfirmButtonView text="确定" onTap={() => setTimeout(VelmoraLoading.show("提交中..."), 2000)} />
    <div className="grid grid-cols-2 gap-10">
      <CancelButtonView text="取消" onTap={() => VelmoraToast.show("取消")} />
      <ConfirmButtonView text="确定" enabled={false} onTap={() => VelmoraToast.show("请选择")} />
    </div>
    <div className="flex items-center justify-between">
      <AgreementLink index={0}>《用户服务协议》</AgreementLink>
      <BarButton title="保存" onTap={() => VelmoraToast.show("标题栏里的保存")} />
      <IconButton label="搜索" onTap={() => VelmoraToast.show("搜索")}>
        <VelmoraImage source="assets/images/search.svg" width={20} height={20} />
      </IconButton>
      <FilterButton title="筛选" isOn onTap={() => VelmoraToast.show("筛选")} />
      <SwitchingAccounts />
    </div>
    <BottomBar className="-mx-16 gap-24">
      <BarIcon title="分享" onTap={() => VelmoraToast.show("底栏里的分享")}>
        <VelmoraImage source="assets/images/share.svg" width={20} height={20} />
      </BarIcon>
      <VelmoraLongButton title="立即沟通" className="min-w-0 flex-1" onPressed={() => VelmoraToast.show("沟通")} />
    </BottomBar>
    <div className="-mx-16">
      <ChooseAllBar
        isAll
        onAll={() => VelmoraToast.show("全选")}
        button="确认"
        onPressed={() => VelmoraToast.show("确认")}
      />
    </div>
  </div>
);
