/*
 * Keeps the set of permissions the phone has granted and handles taps on their switches. The set
 * is read from the phone and never edited here: a grant or a change on the phone loads it again,
 * and the switches follow.
 */
import type { Layer, Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { Task } from "@/core/task";
import { type Permission, permissions } from "@/platform/permissions/permissions";
import { VelmoraDialog } from "@/widgets/velmora_dialog";

interface PermissionItem {
  permission: Permission;
  title: string;
  icon: string;
  content: string;
  /** Says why the app asks, and leads to the phone's settings. */
  explain: () => void;
}

/**
 * The order counts: the page shows the items in it, and the answers in granted are matched to them
 * by position.
 */
const items: PermissionItem[] = [
  {
    permission: "location",
    title: "位置权限",
    icon: "permission_icon_1_location",
    content: "推荐附近职位、选择目标求职地点、添加/修改住址、设置我的住址等申请此权限",
    explain: VelmoraDialog.showPermissionLocation,
  },
  {
    permission: "camera",
    title: "相机权限",
    icon: "permission_icon_3_cameral",
    content: "使用二维码扫描、拍摄图片等申请此权限",
    explain: VelmoraDialog.showPermissionCamera,
  },
  {
    permission: "photos",
    title: "相册权限",
    icon: "permission_icon_5_album",
    content: "使用二维码扫描、拍摄图片等申请此权限",
    explain: VelmoraDialog.showPermissionAlbum,
  },
  {
    permission: "calendar",
    title: "日历权限",
    icon: "permission_icon_2_calendar",
    content: "预约/接受面试邀请等申请此权限",
    explain: VelmoraDialog.showPermissionCalendar,
  },
  {
    permission: "microphone",
    title: "麦克风权限",
    icon: "permission_icon_4_microphone",
    content: "聊天时，点击发送语音/语音通话、视频招呼等申请此权限",
    explain: VelmoraDialog.showPermissionMicrophone,
  },
];

/** What the phone lets the app do. The switches follow the phone, also when the user comes back from its settings. */
export class PermissionSettingLogic implements Logic {
  page!: Layer;
  readonly items = items;

  readonly granted = new Loaded(async () => {
    const answers = await Promise.all(items.map(({ permission }) => permissions.status(permission)));
    // Promise.all keeps the order of items, so answers[0] belongs to "location"; if it alone is
    // "granted", the set is {"location"}.
    return new Set(items.filter((_, at) => answers[at] === "granted").map(({ permission }) => permission));
  });

  readonly turn = new Task(async (ask, { permission, explain }: PermissionItem) => {
    const granted = this.granted.value;
    // Until the first load there is no set and a tap does nothing. An empty set is truthy, so a
    // phone that has granted nothing still gets past this.
    if (!granted) return;
    // A permission already granted is not requested again; the user is told the way to the
    // settings and the switch stays on.
    if (granted.has(permission)) return VelmoraDialog.sayWayToSettings(permission);
    if ((await ask(permissions.request(permission))) === "granted") await this.granted.load();
    else explain();
  });

  onInit() {
    // onChanged returns the function that stops listening, and whileOpen keeps it for when the
    // page closes.
    this.page.whileOpen(permissions.onChanged(this.granted.load));
  }
}
