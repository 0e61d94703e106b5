/*
 * Maps captions to functions that open dialogs and hands the map to `SampleButtons`. Nothing opens
 * while the module loads, since each entry is only a function.
 */
import { navigator } from "@/core/navigator";
import { SampleButtons } from "../sample_buttons";
import { VelmoraDialog } from "../velmora_dialog";
import { Notice } from "./notice_dialogs";
import { VelmoraDialogDropDown } from "./velmora_dialog_drop_down";

export const title = "对话框";

const samples: Record<string, () => unknown> = {
  选择: () => VelmoraDialog.showNormalAlert({ title: "提示", content: "确定要删除这条工作经历吗？" }),
  阅读协议: VelmoraDialog.readProtocolDialog,
  不合适理由: VelmoraDialog.showInputReasonAlert,
  相册权限: VelmoraDialog.showPermissionAlbum,
  位置权限: VelmoraDialog.showPermissionLocation,
  只读: () => navigator.openDialog(<Notice children={<p className="p-25">只需知道的事</p>} />),
  // The margin leaves 100 of the layer bare above the panel, and a tap there closes it.
  下拉面板: () => VelmoraDialogDropDown.show(<div className="mt-100 bg-white p-24">点击空白处关闭</div>),
};

export default () => <SampleButtons of={samples} />;
