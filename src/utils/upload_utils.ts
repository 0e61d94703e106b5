import { dignityOf } from "@/common/role_type";
import { StorageManager } from "@/common/storage";
import { ProfileController } from "@/controller/profile_controller";
import { plainText } from "@/core/json";
import { find } from "@/core/navigator";
import { CommonApi } from "@/net/apis/common_api";
import { HttpError, persistently } from "@/net/http_utils";
import { putObject, UPLOAD_FAILED } from "@/platform/media/object_storage";
import { pictures } from "@/platform/media/pictures";
import { Transfer } from "@/platform/media/transfer";
import { VelmoraToast } from "@/widgets/velmora_toast";

const userId = () => plainText(find(ProfileController).userInfo?.userId ?? "");
const companyId = () => find(ProfileController).userInfo?.corporationId ?? "";

/** Two files of the same moment keep apart by a random part. */
function keyIn(folder: string, file: File): string {
  const extension = /\.(\w+)$/.exec(file.name)?.[1] ?? file.type.split("/")[1] ?? "";
  const [random = 0] = crypto.getRandomValues(new Uint32Array(1));
  return `${folder}/${Date.now()}-${random.toString(36)}.${extension}`;
}

/** Runs an upload and says what went wrong, unless the user called it off. */
async function upload(transfer: Transfer, work: () => Promise<string>): Promise<string | null> {
  transfer.sent(0);
  try {
    const address = await work();
    if (!transfer.isCancelled) return address;
  } catch (error) {
    if (!transfer.isCancelled) VelmoraToast.show(error instanceof HttpError ? error.message : UPLOAD_FAILED);
  } finally {
    transfer.ended();
  }
  return null;
}

async function store(file: File, key: string, transfer: Transfer): Promise<string> {
  const { responseData, msg } = await CommonApi.aliYunOssCredential();
  if (!responseData) throw new HttpError("unknown", msg || UPLOAD_FAILED);
  return persistently(() => putObject(file, key, responseData, transfer));
}

/** What a picture's shorter side keeps, in pixels. */
const [SMALL, LARGE, READABLE] = [1080, 1440, 2000];

/** Pictures alone are taken where they have a size, and files of a kind that may stand among them. */
const uploadTo =
  (folder: () => string, side?: number, besides?: "audio" | "video") =>
  async (file: File, transfer = new Transfer()): Promise<string> => {
    const address = await upload(transfer, async () => {
      const isPicture = side && !(besides && file.type.startsWith(besides));
      const ready = isPicture ? await pictures.prepare(file, side, transfer.signal) : file;
      if (!ready) throw new HttpError("unknown", "无法识别该图片，请换一张");
      return store(ready, keyIn(folder(), ready), transfer);
    });
    return address ?? "";
  };

/**
 * Puts files into the object storage, pictures no larger than they are needed. Each resolves to the file's address, or to
 * "" after saying what went wrong. Whoever shows how far it is, or lets the user cancel, hands in a `Transfer`.
 */
export const UploadUtils = {
  /** The general form: a file as it is, under a given key, and null after a failure. */
  uploadFile: (file: File, key: string, transfer = new Transfer()) =>
    upload(transfer, () => store(file, key, transfer)),

  uploadHeadImage: uploadTo(() => `head/${userId()}/${dignityOf(StorageManager.getChooseRole())}`, SMALL),
  uploadIM: (file: File, folder: string, transfer?: Transfer) =>
    uploadTo(() => `im/${folder}`, LARGE, "audio")(file, transfer),
  uploadResume: uploadTo(() => `resume/${userId()}`),
  uploadTemplate: uploadTo(() => `template/${companyId()}`, READABLE),
  uploadCompanyLogo: uploadTo(() => `logo/${companyId()}`, SMALL),
  uploadCompanyAlbum: uploadTo(() => `album/${companyId()}/image`, LARGE, "video"),
  uploadBoss: uploadTo(() => `boss/${companyId()}`, SMALL),
  uploadLicense: uploadTo(() => `license/${companyId()}`, READABLE),
  uploadReport: uploadTo(() => `license/${userId()}`, LARGE),
};
