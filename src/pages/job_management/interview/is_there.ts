import { quote } from "@/shared/sentence";
import { VelmoraDialog } from "@/widgets/velmora_dialog";

/** Asks the recruiter whether somebody is there who hasn't accepted the invitation: it then takes place. */
export const isThere = (name: string | null, hasPacket: boolean) =>
  VelmoraDialog.showAlert({
    title: `确认${quote(name ?? "")}已到场`,
    content: `对方未接受面试邀请。确认到场后，可发送面试结果和录用邀约。${hasPacket ? "签到红包只发给已接受邀请的人才。" : ""}`,
    cancelText: "取消",
    okText: "确认到场",
  });
