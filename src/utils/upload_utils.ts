import { dignityOf } from "@/common/role_type";
import { StorageManager } from "@/common/storage";
import { ProfileController } from "@/controller/profile_controller";
import { plainText } from "@/core/json";
import { find } from "@/core/navigator";
import { CommonApi } from "@/net/apis/common_api";
import { HttpError } from "@/net/http_utils";
import { putObject, UPLOAD_FAILED } from "@/platform/media/object_storage";
import { VelmoraToast } from "@/widgets/velmora_toast";

const userId = () => plainText(find(ProfileController).userInfo?.userId ?? "");
const companyId = () => find(ProfileController).userInfo?.corporationId ?? "";

/** Two files of the same moment keep apart by a random part. */
function keyIn(folder: string, file: File): string {
  const extension = /\.(\w+)$/.exec(file.name)?.[1] ?? file.type.split("/")[1] ?? "";
  const [random = 0] = crypto.getRandomValues(new Uint32Array(1));
  return `${folder}/${Date.now()}-${random.toString(36)}.${extension}`;
}

const uploadTo = (folder: () => string) => async (file: File) =>
  (await UploadUtils.uploadFile(file, keyIn(folder(), file))) ?? "";

/** Puts files into the object storage. Each resolves to the file's address, or to "" after saying what went wrong. */
export const UploadUtils = {
  /** The general form: under a given key, and null after a failure. */
  async uploadFile(file: File, key: string): Promise<string | null> {
    try {
      const { responseData, msg } = await CommonApi.aliYunOssCredential();
      if (responseData) return await putObject(file, key, responseData);
      VelmoraToast.show(msg || UPLOAD_FAILED);
    } catch (error) {
      VelmoraToast.show(error instanceof HttpError ? error.message : UPLOAD_FAILED);
    }
    return null;
  },

  uploadHeadImage: uploadTo(() => `head/${userId()}/${dignityOf(StorageManager.getChooseRole())}`),
  uploadIM: (file: File, folder: string) => uploadTo(() => `im/${folder}`)(file),
  uploadResume: uploadTo(() => `resume/${userId()}`),
  uploadTemplate: uploadTo(() => `template/${companyId()}`),
  uploadCompanyLogo: uploadTo(() => `logo/${companyId()}`),
  uploadCompanyAlbum: uploadTo(() => `album/${companyId()}/image`),
  uploadBoss: uploadTo(() => `boss/${companyId()}`),
  uploadLicense: uploadTo(() => `license/${companyId()}`),
  uploadReport: uploadTo(() => `license/${userId()}`),
};
