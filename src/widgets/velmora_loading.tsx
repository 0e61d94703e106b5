import { makeAutoObservable, observableRef } from "mobx";
import { observer } from "mobx-react-lite";
import type { Layer } from "@/core/layer";
import { navigator } from "@/core/navigator";
import { Spinner } from "@/core/spinner";
import { Transfer } from "@/platform/media/transfer";

interface LoadingOptions {
  /** A tap hides it. Not for submits, which must block the page to their end. */
  dismissOnTap?: boolean;
  /** Shows the progress of an upload. */
  transfer?: Transfer;
  /** The page that waits, if not the top one. */
  page?: Layer | null;
}

/** In milliseconds: an earlier tap is the second half of a double tap. */
const TAP_AFTER = 500;

/** The loading overlay, which blocks the page. It stays until every `show` has been hidden. */
class Loading {
  shown: readonly ({ status: string; under: Layer | undefined } & LoadingOptions)[] = [];
  private since = 0;

  constructor() {
    makeAutoObservable<this, "since">(this, { shown: observableRef, since: false }, { autoBind: true });
  }

  /** Returns what hides it. */
  show(status = "", options?: LoadingOptions): () => void {
    const entry = { status, under: navigator.top, ...options };
    if (this.shown.length === 0) this.since = Date.now();
    this.shown = [...this.shown, entry];
    return () => {
      this.shown = this.shown.filter((other) => other !== entry);
    };
  }

  /** Shown until the call has ended. */
  async during<T>(call: Promise<T>, status?: string, options?: LoadingOptions): Promise<T> {
    const hide = this.show(status, options);
    try {
      return await call;
    } finally {
      hide();
    }
  }

  /** For uploads: with progress and a cancel button. */
  sending<T>(send: (transfer: Transfer) => Promise<T>, files?: number): Promise<T> {
    const transfer = new Transfer(files);
    return this.during(send(transfer), "", { transfer });
  }

  tapped() {
    if (Date.now() - this.since >= TAP_AFTER) this.shown = this.shown.filter(({ dismissOnTap }) => !dismissOnTap);
  }

  /**
   * Stays with what waits: a question, or a call that comes in meanwhile, opens above it, and whoever leaves the page leaves
   * it too. A page or sheet that has closed leaves it to the page whose work it is.
   */
  get visible() {
    const { top } = navigator;
    return this.shown.filter(({ under, page }) => {
      if (!top || !under || under === top) return true;
      return !under.isOpen && (page === top || (under.kind !== "page" && top.kind === "page"));
    });
  }

  get status(): string {
    return this.visible.findLast(({ status }) => status)?.status ?? "";
  }

  get transfer(): Transfer | undefined {
    return this.visible.findLast(({ transfer }) => transfer && transfer.share < 1)?.transfer;
  }
}

export const VelmoraLoading = new Loading();

export const LoadingView = observer(() => {
  const { visible, status, transfer } = VelmoraLoading;
  if (visible.length === 0) return null;
  return (
    <div className="absolute inset-0 flex items-center justify-center" aria-busy="true" role="alert">
      <div className="absolute inset-0" onClick={VelmoraLoading.tapped} aria-hidden="true" />
      <div className="pointer-events-none flex min-w-72 animate-late flex-col items-center gap-10 rounded-8 bg-black/70 p-18 text-13 text-white">
        <Spinner className="size-30 text-white" />
        {transfer ? (
          <span className="min-w-80 text-center tabular-nums">上传中 {Math.floor(transfer.share * 100)}%</span>
        ) : (
          status
        )}
        {transfer && (
          <button type="button" className="pointer-events-auto -m-8 p-8 text-white/70" onClick={transfer.cancel}>
            取消
          </button>
        )}
      </div>
    </div>
  );
});
