/*
 * Holds the name and the reason shown for each permission, keyed by `Permission`, so that the type
 * checker reports one that has no entry. Most reasons are plain strings, while the one for the
 * location is an element, because it contains a link.
 */
import type { ReactNode } from "react";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import type { Permission } from "@/platform/permissions/permissions";
import { WebLink } from "../web_link";

/**
 * Brings its own full stop, so it has to end the sentence it is put into.
 */
const HARMLESS = "但不会影响求职招聘基本功能使用。";

/** What each permission is called, and what the app needs it for. */
export const permissionExplanations: Record<Permission, { name: string; reason: ReactNode }> = {
  photos: {
    name: "相册",
    reason: `用于上传头像、存储照片至本地相册、招聘者上传公司视频及招聘者上传公司认证图片。为了实现上述功能，汐岚职选将收集您在上述场景中的视频、图片。若您拒绝授权，将影响上述功能的使用，${HARMLESS}`,
  },
  camera: {
    name: "相机",
    reason: `用于拍摄头像、拍摄公司视频、招聘者实名认证、招聘者公司认证。为了实现上述功能，汐岚职选将收集您在上述场景中的音、视频、图片信息，若您拒绝授权，将影响上述功能的使用，${HARMLESS}`,
  },
  location: { name: "位置信息", reason: <LocationReason /> },
  notifications: {
    name: "通知权限",
    reason: `接收汐岚职选给您发送的推送通知，若您拒绝授权，将影响上述功能的使用，${HARMLESS}`,
  },
  microphone: {
    name: "麦克风",
    reason: `聊天时，点击发送语音/语音通话、视频招呼等申请此权限，若您拒绝授权，将影响上述功能的使用，${HARMLESS}`,
  },
  calendar: {
    name: "日历",
    reason: `用于预约/接受面试邀请等申请此权限，若您拒绝授权，将影响上述功能的使用，${HARMLESS}`,
  },
};

/**
 * Has to stay a function declaration: the table above uses it while the module loads, before a
 * `const` here would have its value. The link's address is read only when this is drawn.
 */
function LocationReason() {
  return (
    <>
      汐岚职选调用高德地图用于为您快速定位到当前地点。为实现上述功能，汐岚职选和高德地图将会收集并核实您在上述场景中的位置信息。若您不希望提供定位信息，可以拒绝后拖动地图，或者手动搜索目标地点。如您希望了解更多，请查看高德地图
      <WebLink title="高德地图隐私政策" url={EnvConfig.current.mapPrivacyUrl}>
        《隐私政策》
      </WebLink>
      。
    </>
  );
}
