import { makeAutoObservable, observableRef } from "mobx";
import type { ComponentType, ReactNode } from "react";

/** The state and actions of a page (view model), with its lifecycle. Made by the first `useLogic`, gone with its layer. */
export interface Logic {
  /** Set when the logic is made. */
  page?: Layer;
  /** Once, just after it was made: load data, subscribe. */
  onInit?(): void;
  /** Another layer has opened above. */
  onCovered?(): void;
  /** On top again: the layer above has closed with this result. */
  onUncovered?(result: unknown): void;
  /** Before the back key closes the layer; false keeps it open. */
  onBack?(): boolean;
  /** On top, where files have been dropped or pasted. */
  onFiles?(files: File[]): unknown;
  /** The layer has closed. To unsubscribe, `page.whileOpen` is simpler. */
  onClose?(): void;
}

export type LogicClass<T extends object = object> = new () => T;

/** What a route loads: a view and its logics. */
export interface Binding {
  view: ComponentType;
  logics: LogicClass[];
  /** The background colour of a dark page. */
  ground?: string;
}

/**
 * A route: loads the page's script when it is first opened. For the compiler: the arguments that the page takes, the result it
 * closes with, and what `backTo` can tell it.
 */
export interface Page<A = undefined, R = null, N = null> {
  (): Promise<Binding>;
  args?: A;
  result?: R;
  news?: N;
}

/** All routes by name; the tables in `routes` declare them. */
// biome-ignore lint/suspicious/noEmptyInterface: filled in by declaration merging
export interface Pages {}

export type ArgsOf<T> = T extends Page<infer A, unknown, unknown> ? A : never;
export type ResultOf<T> = T extends Page<infer _, infer R, unknown> ? R : never;

/** A page as its own logic sees it: `page!: PageOf<"/city_list">`. */
export type PageOf<N extends keyof Pages> = Layer<ArgsOf<Pages[N]>, ResultOf<Pages[N]>>;

export interface LayerOptions {
  kind: "page" | "sheet" | "dialog";
  name: string;
  arguments?: unknown;
  /** From `openAddress`. */
  parameters?: Record<string, string>;
  /** A tap outside and the back key close it; true for sheets and dialogs unless said otherwise. */
  dismissible?: boolean;
  content?: ReactNode;
  /** The layer below a sheet or dialog, whose logics it shares. */
  opener?: Layer;
  /** For `goBackTo`: the new page is drawn below this one. */
  under?: Layer;
}

function attempt(run: () => void) {
  try {
    run();
  } catch (error) {
    void Promise.reject(error); // logged as an unhandled rejection
  }
}

/** Ids are z-indexes, too; the gap is for `goBackTo`, which puts pages below others. */
const GAP = 100;
let count = 0;

/** An open page, sheet or dialog, with its logics. It is opened with `A` and closes with `R`. */
// biome-ignore lint/suspicious/noExplicitAny: the navigator handles layers of any kind
export class Layer<A = any, R = any> {
  /** The layer whose logic is being constructed: a `Task` made meanwhile belongs to it. */
  static making: Layer | null = null;

  readonly id: number;
  readonly kind: LayerOptions["kind"];
  readonly name: string;
  readonly arguments: A | null;
  readonly parameters: Record<string, string>;
  readonly dismissible: boolean;
  content: ReactNode;
  private readonly opener: Layer | undefined;
  /** Resolves when the layer closes. */
  readonly result: Promise<R | null>;
  binding: Binding | null = null;
  /** An error in its logics or view: an error page is drawn instead, which can `restart` it. */
  failure: unknown = null;
  isOpen = true;
  /** The user has seen a snapshot of it before it opened, so it takes taps at once. */
  isKnown = false;
  readonly #logics = new Map<LogicClass, Logic>();
  readonly #cleanups: (() => void)[] = [];
  #backHandlers: (() => boolean)[] = [];
  #resolve!: (result: R | null) => void;

  constructor(
    private readonly stack: { remove(layer: Layer, result: unknown): void; onBroken?(error: unknown): void },
    options: LayerOptions,
  ) {
    this.id = options.under ? options.under.id - 1 : GAP * ++count;
    this.kind = options.kind;
    this.name = options.name;
    this.arguments = (options.arguments ?? null) as A | null;
    this.parameters = options.parameters ?? {};
    this.dismissible = options.dismissible ?? true;
    this.content = options.content;
    this.opener = options.opener;
    this.result = new Promise((resolve) => {
      this.#resolve = resolve;
    });
    makeAutoObservable<this, "stack" | "opener">(
      this,
      {
        binding: observableRef,
        failure: observableRef,
        content: observableRef,
        arguments: false,
        stack: false,
        opener: false,
      },
      { autoBind: true },
    );
  }

  /** What the page was opened with. */
  get args(): A {
    return this.arguments ?? ({} as A);
  }

  /** The id of its heading, for `aria-labelledby`. */
  get titleId(): string {
    return `title-${this.id}`;
  }

  /** Closes this layer alone, also below others; does nothing once it has closed. */
  close(result: R | null = null) {
    this.stack.remove(this, result);
  }

  /** Makes the page's logics before its first render, so that they load earlier. */
  start(binding: Binding) {
    this.binding = binding;
    try {
      for (const type of binding.logics) this.use(type);
    } catch (error) {
      this.fail(error);
    }
  }

  fail(error: unknown) {
    this.failure = error;
    this.stack.onBroken?.(error);
  }

  /** Tries again after an error, with new logics. */
  restart() {
    this.endLogics();
    this.#logics.clear();
    this.failure = null;
    if (this.binding) this.start(this.binding);
  }

  /** The logic of that class, here or in the layer below a sheet; made if there is none. */
  use<T extends object>(type: LogicClass<T>): T {
    const known = this.find(type);
    if (known) return known;
    const before = Layer.making;
    Layer.making = this;
    try {
      const logic = new type() as T & Logic;
      logic.page = this;
      this.#logics.set(type, logic);
      // Perhaps during a render, when no state may change.
      queueMicrotask(() => this.isOpen && this.init(logic));
      return logic;
    } finally {
      Layer.making = before;
    }
  }

  private init(logic: Logic) {
    try {
      logic.onInit?.();
    } catch (error) {
      this.fail(error);
    }
  }

  peek<T extends object>(type: LogicClass<T>): T | undefined {
    return this.#logics.get(type) as T | undefined;
  }

  private find<T extends object>(type: LogicClass<T>): T | undefined {
    return this.peek(type) ?? this.opener?.find(type);
  }

  /** Cleanup: unsubscribes when the layer closes. `page.whileOpen(events.on(…))` */
  whileOpen(...cleanups: (() => void)[]) {
    this.#cleanups.push(...cleanups);
    if (!this.isOpen) for (const cleanup of cleanups) cleanup();
  }

  /** Calls every logic, also after one has thrown. */
  each(event: (logic: Logic) => void) {
    for (const logic of [...this.#logics.values()]) attempt(() => event(logic));
  }

  /** False when a panel was closed instead, or a logic keeps the layer open. */
  allowsBack(): boolean {
    if (this.runBackHandlers()) return false;
    return [...this.#logics.values()].every((logic) => logic.onBack?.() !== false);
  }

  /** True when one of them has closed something. */
  runBackHandlers(): boolean {
    return this.#backHandlers.some((handler) => handler());
  }

  /** See `useBackHandler`. */
  addBackHandler(handler: () => boolean): () => void {
    this.#backHandlers = [handler, ...this.#backHandlers];
    return () => {
      this.#backHandlers = this.#backHandlers.filter((other) => other !== handler);
    };
  }

  /** For the navigator alone, which has taken the layer off the stack. */
  end(result: R | null) {
    this.isOpen = false;
    this.endLogics();
    this.#resolve(result);
  }

  private endLogics() {
    this.each((logic) => logic.onClose?.());
    for (const cleanup of this.#cleanups.splice(0)) attempt(cleanup);
  }
}
