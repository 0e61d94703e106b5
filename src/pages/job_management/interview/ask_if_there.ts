import { VelmoraDialog } from "@/widgets/velmora_dialog";

/** Asks the recruiter whether somebody (`whoIsMeant`) is there who hasn't accepted the invitation: it then takes place. */
export const askIfThere = (who: string, hasPacket: boolean, keepsPacket: boolean | null) => {
  const packet = hasPacket ? "签到红包只发给已接受邀请的人才。" : "";
  return VelmoraDialog.showAlert({
    title: `确认${who}已到场`,
    content: keepsPacket
      ? "对方在面试变更前已接受邀请。确认到场后将获得签到红包，您可发送面试结果和录用邀约。"
      : `对方未接受面试邀请。确认到场后，可发送面试结果和录用邀约。${packet}`,
    cancelText: "取消",
    okText: "确认到场",
  });
};
