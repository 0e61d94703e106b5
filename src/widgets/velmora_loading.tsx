import { makeAutoObservable, observableRef } from "mobx";
import { observer } from "mobx-react-lite";
import type { Layer } from "@/core/layer";
import { navigator } from "@/core/navigator";
import { Spinner } from "@/core/spinner";
import { Transfer } from "@/platform/media/transfer";

interface LoadingOptions {
  /** For what nobody has to wait for: gone with a tap. What is being submitted keeps its page still to its end. */
  dismissOnTap?: boolean;
  /** Files that go out meanwhile. */
  transfer?: Transfer;
  /** Whose work it is, where a page above has begun it. */
  page?: Layer | null;
}

/** How long the overlay stands before a tap is meant for it, and is not the second half of a double tap. */
const TAP_AFTER = 500;

/**
 * The overlay that keeps the screen still while a request runs. It stays until everybody who showed it has hidden it; a
 * tap takes away what stands for mere loads, which go on all the same.
 */
class Loading {
  shown: readonly ({ status: string; under: Layer | undefined } & LoadingOptions)[] = [];
  private since = 0;

  constructor() {
    makeAutoObservable<this, "since">(this, { shown: observableRef, since: false }, { autoBind: true });
  }

  /** Returns what hides it again. */
  show(status = "", options?: LoadingOptions): () => void {
    const entry = { status, under: navigator.top, ...options };
    if (this.shown.length === 0) this.since = Date.now();
    this.shown = [...this.shown, entry];
    return () => {
      this.shown = this.shown.filter((other) => other !== entry);
    };
  }

  /** Shown for as long as the call takes, whatever comes of it. */
  async during<T>(call: Promise<T>, status?: string, options?: LoadingOptions): Promise<T> {
    const hide = this.show(status, options);
    try {
      return await call;
    } finally {
      hide();
    }
  }

  /** While files go out it says how far they are, and the user can call them off. */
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
