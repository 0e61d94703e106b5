import { dignityOf } from "@/common/role_type";
import { StorageManager } from "@/common/storage";
import { wait } from "@/controller/delivery";
import { ProfileController } from "@/controller/profile_controller";
import { plainText } from "@/core/json";
import { find, navigator } from "@/core/navigator";
import { pause } from "@/core/pause";
import { CommonApi } from "@/net/apis/common_api";
import { putObject, UPLOAD_FAILED } from "@/platform/media/object_storage";
import type { OssModel } from "@/platform/media/oss_model";
import { pictures } from "@/platform/media/pictures";
import { Transfer } from "@/platform/media/transfer";
import { takeStill } from "@/platform/media/video_still";
import { HttpError, withRetries } from "@/platform/network/transport";
import { LARGEST } from "@/shared/picture_size";
import { NO_PICTURE, refusalOf, typeOf } from "@/shared/uploads";
import { VelmoraToast } from "@/widgets/velmora_toast";

const userId = () => plainText(find(ProfileController).userInfo?.userId ?? "");
const companyId = () => find(ProfileController).userInfo?.corporationId ?? "";

function newName(): string {
  const [random = 0] = crypto.getRandomValues(new Uint32Array(1));
  return `${Date.now()}-${random.toString(36)}`;
}

/** A name may lack its extension, or have a rare one: a JPEG that a browser has saved may be a ".jfif". */
function keyIn(folder: string, file: File, name: string): string {
  const extension = (typeOf(file.name) ? file.name.split(".") : file.type.split("/")).at(-1);
  return `${folder}/${name}.${extension}`;
}

/** Keeps the `Transfer` up to date. */
async function followed<T>(transfer: Transfer, work: () => Promise<T>): Promise<T> {
  transfer.sent(0);
  try {
    return await work();
  } finally {
    transfer.ended();
  }
}

/** In milliseconds; sooner when the phone is online again. */
const TRIED_AGAIN_AFTER = 2000;

/** After a lost connection it goes on by itself, and says so if that takes longer, for as long as the page is open. */
async function untilSent<T>(transfer: Transfer, work: () => Promise<T>): Promise<T> {
  const { page } = navigator;
  for (let tries = 0; ; tries++) {
    try {
      return await work();
    } catch (error) {
      const isLost = error instanceof HttpError && error.kind === "connection";
      if (!isLost || !page) throw error;
      if (page.isOpen) {
        if (tries === 1) VelmoraToast.show(error.message);
        transfer.sent(0);
        const cancelled = new Promise((end) => transfer.signal.addEventListener("abort", end));
        await Promise.race([wait(TRIED_AGAIN_AFTER), cancelled]);
      }
      if (!page.isOpen) transfer.cancel(); // whoever has left hears no more of it
      if (transfer.isCancelled) throw error;
    }
  }
}

/** Shows an error, unless the user has cancelled. */
async function upload(transfer: Transfer, work: () => Promise<string>): Promise<string | null> {
  try {
    const address = await followed(transfer, () => untilSent(transfer, work));
    if (!transfer.isCancelled) return address;
  } catch (error) {
    if (!transfer.isCancelled) VelmoraToast.show(error instanceof HttpError ? error.message : UPLOAD_FAILED);
  }
  return null;
}

async function askCredential(): Promise<OssModel> {
  const { responseData, isLost, msg } = await CommonApi.aliYunOssCredential();
  if (!responseData) throw new HttpError(isLost ? "connection" : "unknown", msg || UPLOAD_FAILED);
  return responseData;
}

const store = (file: File, key: string, credential: OssModel, transfer: Transfer) =>
  withRetries(() => putObject(file, key, credential, transfer));

/** In milliseconds: the upload waits no longer for a video's thumbnail. */
const TIMEOUT = 5000;

/** Of a picture's shorter side, in pixels. */
const [SMALL, LARGE, READABLE] = [1080, 1440, LARGEST.side];

/** Some phones don't name a file's type: then its ending does. */
const isOfKind = (file: File, kind: string) => (file.type || typeOf(file.name))?.startsWith(kind);

/** With a `side` only pictures are accepted, and files of the kind `besides`. */
const storeIn =
  (folder: () => string, side?: number, besides?: "audio" | "video") =>
  async (file: File, transfer: Transfer, name = newName()): Promise<string> => {
    const credential = await askCredential(); // first, since it fails without a network
    const isPicture = side && !(besides && isOfKind(file, besides));
    const ready = isPicture ? await pictures.prepare(file, side, transfer.signal) : file;
    if (!ready) throw new HttpError("unknown", NO_PICTURE);
    const key = keyIn(folder(), ready, name);
    const refusal = refusalOf(key, ready.size, ready.type); // as the storage would say once it has all of it
    if (refusal) throw new HttpError("unknown", refusal);
    const still = besides === "video" && !isPicture && storeStill(ready, key, credential).catch(() => {}); // lists then show an icon
    const stored = await store(ready, key, credential, transfer);
    await Promise.race([still, pause(TIMEOUT)]);
    return stored;
  };

const uploadTo = (...place: Parameters<typeof storeIn>) => {
  const work = storeIn(...place);
  return async (file: File, transfer = new Transfer()) => {
    const name = newName(); // another try replaces the file
    return (await upload(transfer, () => work(file, transfer, name))) ?? "";
  };
};

/** Stores a video's thumbnail beside it. */
async function storeStill(video: File, key: string, credential: OssModel): Promise<void> {
  const transfer = new Transfer();
  const still = await pictures.prepare(await takeStill(video), SMALL, transfer.signal);
  if (still) await store(still, key.replace(/\w+$/, "jpg"), credential, transfer);
}

/**
 * Uploads to the object storage; pictures are resized. Each resolves to the file's address, or to "" after showing an error. A
 * `Transfer` gives the progress, and can cancel it.
 */
export const UploadUtils = {
  /** Any file, unchanged, under a given key. Null after an error. */
  uploadFile: (file: File, key: string, transfer = new Transfer()) =>
    upload(transfer, async () => store(file, key, await askCredential(), transfer)),

  uploadHeadImage: uploadTo(() => `head/${userId()}/${dignityOf(StorageManager.getChooseRole())}`, SMALL),
  /** For chats. Throws errors, as the chat handles them. With the same `name`, a retry replaces the file. */
  uploadIM: (file: File, folder: string, name?: string, transfer = new Transfer()) =>
    followed(transfer, () => storeIn(() => `im/${folder}`, LARGE, "audio")(file, transfer, name)),
  uploadResume: uploadTo(() => `resume/${userId()}`),
  uploadTemplate: uploadTo(() => `template/${companyId()}`, READABLE),
  uploadCompanyLogo: uploadTo(() => `logo/${companyId()}`, SMALL),
  uploadCompanyAlbum: uploadTo(() => `album/${companyId()}/image`, LARGE, "video"),
  uploadBoss: uploadTo(() => `boss/${companyId()}`, SMALL),
  uploadLicense: uploadTo(() => `license/${companyId()}`, READABLE),
  uploadReport: uploadTo(() => `license/${userId()}`, LARGE),
};
