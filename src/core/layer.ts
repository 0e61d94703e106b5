import { makeAutoObservable, observableRef } from "mobx";
import type { ComponentType, ReactNode } from "react";

/** The state and doings behind a page, sheet or dialog: made when first looked up, gone with its layer. */
export interface Logic {
  /** The layer it belongs to, handed over when it is made. */
  page?: Layer;
  /** Once, just after the logic was first looked up. */
  onInit?(): void;
  /** Something has opened above. */
  onCovered?(): void;
  /** On top again: what stood above has closed, with this result. */
  onUncovered?(result: unknown): void;
  /** The user wants to go back; false keeps the layer. */
  onBack?(): boolean;
  /** The layer has left the stack. What only ends a subscription is given to `page.whileOpen`. */
  onClose?(): void;
}

export type LogicClass<T extends object = object> = new () => T;

/** Where a view and its logics meet: what a route loads on demand. */
export interface Binding {
  view: ComponentType;
  logics: LogicClass[];
  /** What lies behind a page that is not light. */
  ground?: string;
}

export const binding = (view: ComponentType, ...logics: LogicClass[]): Binding => ({ view, logics });

export interface LayerOptions {
  kind: "page" | "sheet" | "dialog";
  name: string;
  /** What the opener passes on, as it is. */
  arguments?: unknown;
  /** Texts given in the address behind "?". */
  parameters?: Record<string, string>;
  /** Sheets and dialogs: closes when the user taps outside or goes back. */
  dismissible?: boolean;
  content?: ReactNode;
  /** What a sheet or dialog was opened from. */
  opener?: Layer;
  /** It comes to sight when this page goes back. */
  under?: Layer;
}

function attempt(run: () => void) {
  try {
    run();
  } catch (error) {
    void Promise.reject(error); // reported like any error that nobody awaits
  }
}

/** Numbers tell what lies above what; between two there is room for pages that are gone back to. */
const ROOM = 100;
let count = 0;

/**
 * One thing that stands open: a page, a sheet or a dialog, with its own logics. Of a page, `A` is what it is opened with and
 * `R` what it closes with.
 */
// biome-ignore lint/suspicious/noExplicitAny: whoever only moves layers about takes all of them
export class Layer<A = any, R = any> {
  /** The layer whose logic is being made right now, for what the logic makes in turn. */
  static making: Layer | null = null;

  readonly id: number;
  readonly kind: LayerOptions["kind"];
  readonly name: string;
  readonly arguments: A | null;
  readonly parameters: Record<string, string>;
  readonly dismissible: boolean;
  /** What a sheet or dialog shows. */
  content: ReactNode;
  private readonly opener: Layer | undefined;
  /** Completes when the layer closes, with what it hands back (null for nothing). */
  readonly result: Promise<R | null>;
  binding: Binding | null = null;
  /** What went wrong in its logics or while it was drawn; it then shows that, and can be started again. */
  failure: unknown = null;
  isOpen = true;
  /** The user has seen it before it opened: taps on it are meant at once. */
  isKnown = false;
  private readonly logics = new Map<LogicClass, Logic>();
  private readonly ends: (() => void)[] = [];
  private backHandlers: (() => boolean)[] = [];
  private settle!: (result: R | null) => void;

  constructor(
    private readonly stack: { remove(layer: Layer, result: unknown): void; onBroken?(error: unknown): void },
    options: LayerOptions,
  ) {
    this.id = options.under ? options.under.id - 1 : ROOM * ++count;
    this.kind = options.kind;
    this.name = options.name;
    this.arguments = (options.arguments ?? null) as A | null;
    this.parameters = options.parameters ?? {};
    this.dismissible = options.dismissible ?? true;
    this.content = options.content;
    this.opener = options.opener;
    this.result = new Promise((resolve) => {
      this.settle = resolve;
    });
    makeAutoObservable<this, "logics" | "ends" | "backHandlers" | "stack" | "settle" | "opener">(
      this,
      {
        binding: observableRef,
        failure: observableRef,
        arguments: false,
        content: observableRef,
        logics: false,
        ends: false,
        backHandlers: false,
        stack: false,
        settle: false,
        opener: false,
      },
      { autoBind: true },
    );
  }

  /** The values that the opener passed by name. */
  get args(): A {
    return this.arguments ?? ({} as A);
  }

  /** Of the heading by which a screen reader names it. */
  get titleId(): string {
    return `title-${this.id}`;
  }

  /** Closes this layer and no other, wherever it stands; does nothing once it has gone. */
  close(result: R | null = null) {
    this.stack.remove(this, result);
  }

  /** Starts a page's logics, with the page and not with its first drawing. */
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

  /** Begins anew after a failure, with new logics. */
  restart() {
    this.endLogics();
    this.logics.clear();
    this.failure = null;
    if (this.binding) this.start(this.binding);
  }

  /** The logic of that class here or in the page that a sheet was opened from, or one of the layer's own, made now. */
  use<T extends object>(type: LogicClass<T>): T {
    const known = this.find(type);
    if (known) return known;
    const before = Layer.making;
    Layer.making = this;
    try {
      const logic = new type() as T & Logic;
      logic.page = this;
      this.logics.set(type, logic);
      // A logic may be looked up while a view draws, when no state may change: its work starts just after.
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
    return this.logics.get(type) as T | undefined;
  }

  private find<T extends object>(type: LogicClass<T>): T | undefined {
    return this.peek(type) ?? this.opener?.find(type);
  }

  /** Takes what ends a subscription or a timer, and calls it once the layer has left the stack. */
  whileOpen(...ends: (() => void)[]) {
    this.ends.push(...ends);
    if (!this.isOpen) for (const end of ends) end();
  }

  /** Tells every logic; one that fails keeps neither the others nor the stack from going on. */
  each(event: (logic: Logic) => void) {
    for (const logic of [...this.logics.values()]) attempt(() => event(logic));
  }

  /** False when something on the layer goes back a step of its own, or one of the logics wants the layer to stay. */
  allowsBack(): boolean {
    if (this.runBackHandlers()) return false;
    return [...this.logics.values()].every((logic) => logic.onBack?.() !== false);
  }

  /** Closes what the back key closes before the layer: true when there was something. */
  runBackHandlers(): boolean {
    return this.backHandlers.some((step) => step());
  }

  /** For a panel that the back key closes before it closes the layer: true when there was one to close. */
  addBackHandler(step: () => boolean): () => void {
    this.backHandlers = [step, ...this.backHandlers];
    return () => {
      this.backHandlers = this.backHandlers.filter((other) => other !== step);
    };
  }

  /** Only for the stack, which has taken the layer out. */
  end(result: R | null) {
    this.isOpen = false;
    this.endLogics();
    this.settle(result);
  }

  private endLogics() {
    this.each((logic) => logic.onClose?.());
    for (const end of this.ends.splice(0)) attempt(end);
  }
}
