import { makeAutoObservable, observableRef } from "mobx";
import type { UploadUtils } from "@/actions/upload_utils";
import { Transfer } from "@/platform/media/transfer";
import { VelmoraToast } from "../velmora_toast";

/** One of the `UploadUtils`, each of which has a folder of its own. */
export type Store = typeof UploadUtils.uploadReport;

/** The photos of a form: each is stored as soon as it is chosen. What still runs takes its place already. */
export class PhotoUploads {
  addresses: readonly string[] = [];
  onChanged: (addresses: string[]) => void = () => {};
  private running = 0;

  constructor(
    private readonly maxCount: number,
    private readonly store: Store,
  ) {
    makeAutoObservable<this, "maxCount" | "store">(this, {
      addresses: observableRef,
      onChanged: false,
      maxCount: false,
      store: false,
    });
  }

  /** For how many more there is room. */
  get room(): number {
    return this.maxCount - this.addresses.length - this.running;
  }

  /** One after the other, in the order chosen. Where some find no room it is said how many were taken. */
  async add(files: File[], transfer = new Transfer(files.length)): Promise<void> {
    let taken = 0;
    for (const file of files) {
      if (transfer.isCancelled) return;
      if (this.room <= 0) return VelmoraToast.show(`最多上传${this.maxCount}张图片，已添加${taken}张`);
      this.running++;
      const address = await this.store(file, transfer).finally(() => this.running--);
      if (!address) continue;
      this.set([...this.addresses, address]);
      taken++;
    }
  }

  remove(address: string) {
    this.set(this.addresses.filter((other) => other !== address));
  }

  private set(addresses: string[]) {
    this.addresses = addresses;
    this.onChanged([...addresses]);
  }
}
