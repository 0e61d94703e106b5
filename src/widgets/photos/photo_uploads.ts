import { makeAutoObservable, observableRef } from "mobx";
import { UploadUtils } from "@/utils/upload_utils";

/** The photos of a form: each is stored as soon as it is chosen. What still runs takes its place already. */
export class PhotoUploads {
  addresses: readonly string[] = [];
  onChanged: (addresses: string[]) => void = () => {};
  private running = 0;

  constructor(private readonly maxCount: number) {
    makeAutoObservable<this, "maxCount">(this, { addresses: observableRef, onChanged: false, maxCount: false });
  }

  get isFull(): boolean {
    return this.addresses.length + this.running >= this.maxCount;
  }

  /** One after the other, in the order chosen; what finds no room is left out. */
  async add(files: File[]): Promise<void> {
    for (const file of files) {
      if (this.isFull) return;
      this.running++;
      const address = await UploadUtils.uploadReport(file).finally(() => this.running--);
      if (address) this.set([...this.addresses, address]);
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
