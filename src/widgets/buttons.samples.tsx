import { VelmoraDialog } from "./velmora_dialog";
import { VelmoraLoading } from "./velmora_loading";
import { ConfirmButtonView, VelmoraLongButton } from "./velmora_long_button";
import { VelmoraToast } from "./velmora_toast";

export const title = "按钮与提示";

export default () => (
  <div className="flex flex-col gap-10">
    <VelmoraLongButton
      title="弹窗"
      onPressed={() => VelmoraDialog.showNormalAlert({ title: "提示", content: "确定要继续吗？" })}
    />
    <VelmoraLongButton title="不可用" enabled={false} onPressed={() => VelmoraToast.show("请先填写完整")} />
    <VelmoraLongButton
      title="清除"
      useGradient={false}
      textColor="#333333"
      onPressed={() => VelmoraToast.show("已清除")}
    />
    <ConfirmButtonView text="确定" onTap={() => setTimeout(VelmoraLoading.show("提交中..."), 2000)} />
  </div>
);
