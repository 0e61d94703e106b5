import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { granted } from "@/net/api_response";
import { ChatApi } from "@/net/apis/chat_api";
import { pickFile } from "@/platform/media/media";
import { refusalOf } from "@/shared/uploads";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { UploadUtils } from "./upload_utils";

/** Its own name, no longer than one can be typed, with its ending. */
const nameOf = (file: File) => file.name.replace(/(?<=^.{80}).+(?=\.\w+$)/su, "");

/** Addresses of files whose last request got lost: picked again, a file is not uploaded twice. */
const unsure = new Map<string, string>();

/** Lets the user pick a resume file and uploads it. True once it is saved. Leaving the page cancels it. */
export async function uploadResumeFile(): Promise<boolean> {
  const file = await pickFile(".pdf,.doc,.docx");
  if (!file) return false;
  const mistake = refusalOf(`resume/${file.name}`, file.size) ?? (file.size === 0 && "文件为空，请重新选择");
  if (mistake) {
    VelmoraToast.show(mistake);
    return false;
  }
  return VelmoraLoading.sending(async (transfer) => {
    navigator.page?.whileOpen(transfer.cancel);
    const { userId = null, nickName } = find(ProfileController).userInfo ?? {};
    const mark = [userId, file.name, file.size, file.lastModified].join("/");
    const url = unsure.get(mark) ?? (await UploadUtils.uploadResume(file, transfer));
    if (!url) return false;
    const record = {
      fileName: nameOf(file),
      size: String(file.size),
      type: 0,
      url,
      userId,
      userName: nickName ?? "",
    };
    unsure.set(mark, url);
    await granted(ChatApi.saveResumeFile(record));
    unsure.delete(mark);
    VelmoraToast.show("上传成功");
    return true;
  });
}
