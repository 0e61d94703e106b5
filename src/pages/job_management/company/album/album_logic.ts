/*
 * Edits a company's photos or videos as a draft over the loaded album. Uploads and deletions are
 * merely noted here; albumList shows the album with both applied, and onSave sends them. What is
 * left to send is derived by comparing the notes with the album, so a reload after saving settles
 * the draft without the notes being cleared.
 */
import { makeAutoObservable } from "mobx";
import { CommonUtils } from "@/actions/common_utils";
import { UploadUtils } from "@/actions/upload_utils";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { Task } from "@/core/task";
import { JMCompanyAlbumModel } from "@/model/company_profile_model";
import { granted } from "@/net/api_response";
import { CompanyApi } from "@/net/apis/company_api";
import type { Transfer } from "@/platform/media/transfer";
import { AppNavigator } from "@/routes/app_navigator";
import { JMEditCompanyPicPageType } from "@/routes/page_modes";
import { AlbumType } from "@/shared/codes";
import { FILE_KINDS } from "@/shared/uploads";
import { camerasAndAlbumsVideoDialog, choosePhotos } from "@/widgets/sheets/cameras_and_albums_bottom";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";

/**
 * The count within note is plain text and has to change along with maxCount.
 */
const PHOTOS = {
  type: AlbumType.picture,
  noun: "照片",
  note: "在公司主页展示更亮眼的照片或视频，展示企业文化以及办公环境。（最多可上传20张）",
  limit: `照片会自动压缩，动图不超过${FILE_KINDS.image.most}MB`,
  maxCount: 20,
  add: CompanyApi.addCompanyPhotos,
};
export const VIDEOS = {
  type: AlbumType.video,
  noun: "视频",
  note: "上传公司宣传视频，突出品牌优势，更吸引求职者（最多可上传5个）",
  limit: `每个视频不超过${FILE_KINDS.video.most}MB`,
  maxCount: 5,
  add: CompanyApi.addCompanyVideos,
};
/**
 * Both entries have the same shape, so the controller takes its type, limit and call for adding
 * from here.
 */
const KINDS = { [JMEditCompanyPicPageType.pic]: PHOTOS, [JMEditCompanyPicPageType.video]: VIDEOS };

/** A stored file keeps its name, by whichever address it is told. */
const fileIn = (url: string | null) => url?.slice(url.lastIndexOf("/") + 1);

/** The company's photos or its videos. What is added or removed counts once it is saved. */
export class JMEditCompanyPicController implements Logic {
  page!: PageOf<"/job_management/editCompanyPicPage">;
  /**
   * kind needs page, which is not set while the fields are initialised, so it is read inside the
   * function at the time of loading.
   */
  readonly album = new Loaded(async () => (await granted(CompanyApi.getAlbumSetList(this.kind.type))) ?? []);
  /** Addresses of what was uploaded here, and ids of what is to go; the server may know of them by now. */
  private uploaded: readonly string[] = [];
  /**
   * Ids stay here after saving; one that has left the album matches nothing any more.
   */
  private deleted: readonly (number | null)[] = [];

  readonly onSave = new Task(
    async () => {
      // Taken once, so that both deletions below cut the same list even if the draft changes while
      // a call is under way.
      const { additions, removals, kind } = this;
      if (additions.length + removals.length === 0) return VelmoraToast.show(`没有要保存的${kind.noun}`);
      try {
        const items = additions.map((url) => ({ fileUrl: CommonUtils.removeOssPath(url) }));
        // Photos go once the new ones are there, but for those that a full album needs the room of.
        const tooMany = Math.max(0, (this.album.value?.length ?? 0) + items.length - kind.maxCount);
        // With 19 held, 3 to go and 2 new out of 20, tooMany is 19 + 2 - 20 = 1. One goes first,
        // which leaves 18 and room for both, and the other two go last.
        await granted(CompanyApi.deleteCompanyPhotos(removals.slice(0, tooMany), kind.type));
        if (items.length > 0) await granted(kind.add(items));
        await granted(CompanyApi.deleteCompanyPhotos(removals.slice(tooMany), kind.type));
      } finally {
        // What the server took drops out of the draft, so another try after a failure sends just
        // the rest. The error itself still passes on, and the toast below is skipped.
        await this.album.load(); // also after a part of it only
      }
      VelmoraToast.show("保存成功");
    },
    { busy: "" },
  );

  readonly onAdd = new Task(async (ask) => {
    const files =
      this.kind.type === AlbumType.picture ? await ask(choosePhotos()) : [await ask(camerasAndAlbumsVideoDialog())];
    const chosen = files.filter((file) => file !== null);
    // Counts what there is room for, but upload gets all the chosen files so that it can report
    // the overflow. With 18 of 20 shown and 4 chosen, fitting is 2; two are uploaded, and the
    // third brings the toast that says 2 were added. A cancelled choice gives 0, and nothing
    // starts.
    const fitting = Math.min(chosen.length, this.kind.maxCount - this.albumList.length);
    if (fitting > 0) await VelmoraLoading.sending((transfer) => this.upload(chosen, transfer), fitting);
  });

  constructor() {
    makeAutoObservable(this, { page: false, album: false }, { autoBind: true });
  }

  get kind() {
    return KINDS[this.page.args.pageType];
  }

  /**
   * Compared by file name, as the address from the upload may differ from the one in the album.
   * Before the album has loaded, every upload counts as an addition.
   */
  private get additions(): string[] {
    const held = new Set(this.album.value?.map(({ fileUrl }) => fileIn(fileUrl)));
    return this.uploaded.filter((url) => !held.has(fileIn(url)));
  }

  private get removals(): JMCompanyAlbumModel[] {
    return this.album.value?.filter(({ albumId }) => this.deleted.includes(albumId)) ?? [];
  }

  /**
   * The models for additions are made anew whenever this is computed, so they must be told apart
   * by fileUrl and not by identity.
   */
  get albumList(): JMCompanyAlbumModel[] {
    const held = this.album.value?.filter((item) => !this.removals.includes(item)) ?? [];
    return [...held, ...this.additions.map((fileUrl) => new JMCompanyAlbumModel({ fileUrl }))];
  }

  /** One photo stays. */
  get canDelete(): boolean {
    return this.kind.type === AlbumType.video || this.albumList.length > 1;
  }

  /**
   * Uploads one file after another and checks the limit before each, since albumList grows with
   * every success. Cancelling keeps those already done, and a file without an address is skipped.
   */
  private async upload(files: File[], transfer: Transfer) {
    const before = this.uploaded.length;
    const { noun, maxCount } = this.kind;
    for (const file of files) {
      if (transfer.isCancelled) return;
      const taken = this.uploaded.length - before;
      if (this.albumList.length >= maxCount) return VelmoraToast.show(`最多上传${maxCount}张${noun}，已添加${taken}张`);
      const url = await UploadUtils.uploadCompanyAlbum(file, transfer);
      if (url) this.uploaded = [...this.uploaded, url];
    }
  }

  deleteAlbum({ albumId, fileUrl }: JMCompanyAlbumModel) {
    if (!this.canDelete) return;
    // A file uploaded here and saved since is in both places. If its address stayed in uploaded,
    // it would turn into an addition again as soon as the album no longer holds it.
    this.uploaded = this.uploaded.filter((url) => fileIn(url) !== fileIn(fileUrl));
    if (albumId !== null) this.deleted = [...this.deleted, albumId];
  }

  look({ fileUrl }: JMCompanyAlbumModel) {
    if (this.kind.type === AlbumType.picture) void AppNavigator.toPictureViewer([fileUrl ?? ""]);
    else void AppNavigator.toVideoPlayer(fileUrl ?? "");
  }

  onBack(): boolean {
    // With nothing left to send, or while a save is running, the page is left without a question.
    const isSaved = this.additions.length + this.removals.length === 0;
    return isSaved || this.onSave.pending || VelmoraDialog.askToLeave(this.page);
  }
}
