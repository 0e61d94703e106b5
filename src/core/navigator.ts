import { makeAutoObservable, observableRef } from "mobx";
import type { ComponentType, ReactNode } from "react";
import { cancelGestures } from "./gestures";
import { type Binding, Layer, type LayerOptions, type LogicClass } from "./layer";
import { taskFeedback } from "./task";

/**
 * Where a page lies, which is loaded when its name is opened; and for the compiler what it is opened with, what it closes
 * with, and the news with which others go back to it.
 */
export interface Page<A = undefined, R = null, N = null> {
  (): Promise<Binding>;
  args?: A;
  result?: R;
  news?: N;
}

/** The app's pages by their names; the app declares them in its route tables. */
// biome-ignore lint/suspicious/noEmptyInterface: filled in by declaration merging
export interface Pages {}

// biome-ignore lint/suspicious/noExplicitAny: a table of any pages
type AnyPages = Record<string, Page<any, any, any>>;
type NameIn<P> = keyof P & string;
type ArgsOf<T> = T extends Page<infer A, unknown, unknown> ? A : never;
type ResultOf<T> = T extends Page<infer _, infer R, unknown> ? R : never;
type NewsOf<T> = T extends Page<unknown, unknown, infer N> ? N : never;
/** A page that needs no arguments is opened by its name alone. */
export type Arguments<T> = undefined extends ArgsOf<T> ? [args?: ArgsOf<T>] : [args: ArgsOf<T>];
type Answer<T> = Promise<ResultOf<T> | null>;

/** A page as its own logic sees it: `page!: PageOf<"/city_list">`. */
export type PageOf<N extends keyof Pages> = Layer<ArgsOf<Pages[N]>, ResultOf<Pages[N]>>;

/** How long the lowest page waits before it is loaded again. */
const RETRY = 3000;

/**
 * The one stack of everything that opens: pages, sheets and dialogs. A page opened by name is not opened again while it
 * is on top; `null` says that nothing was opened.
 */
export class Navigator<P = AnyPages> {
  /** From the bottom to the top. */
  layers: readonly Layer[] = [];
  /** A page's script did not come; the app says how that is shown. */
  onFailed: (error: unknown) => void = () => {};
  /** Something went wrong in a layer, which shows it in its own place. */
  onBroken: (error: unknown) => void = () => {};
  /** Drawn in place of a layer in which something went wrong. */
  broken: ComponentType<{ layer: Layer }> = () => null;
  /** The pages that have been loaded. */
  private readonly ready = new Map<string, Binding>();

  private later: () => Promise<Partial<P>> = async () => ({});

  constructor(private routes: Partial<NoInfer<P>> = {}) {
    makeAutoObservable<this, "routes" | "later" | "ready">(
      this,
      {
        layers: observableRef,
        routes: false,
        later: false,
        ready: false,
        onFailed: false,
        onBroken: false,
        broken: false,
      },
      { autoBind: true },
    );
  }

  /** `later` fetches the table of the pages that are not in the first one. */
  setRoutes<First extends Partial<NoInfer<P>>>(
    first: First,
    later: () => Promise<Omit<NoInfer<P>, keyof First>> = async () => ({}) as never,
  ) {
    this.routes = first;
    this.later = later as typeof this.later;
    this.ready.clear();
  }

  get top(): Layer | undefined {
    return this.layers.at(-1);
  }

  /** The topmost page, whatever sheets and dialogs lie over it. */
  get page(): Layer | undefined {
    return this.layers.findLast((layer) => layer.kind === "page");
  }

  /** Opens a named page on top and hands back what it closes with. */
  open<N extends NameIn<P>>(name: N, ...[args]: Arguments<P[N]>): Answer<P[N]> | null {
    if (this.isOnTop(name)) return null;
    return this.push(this.named(name, args)) as Answer<P[N]>;
  }

  /** The same for a page that stands over another of its kind, each with its own address: a web page, say. */
  openAddress(name: NameIn<P>, parameters: Record<string, string>): Promise<unknown> | null {
    if (this.isOnTop(name)) return null;
    return this.push(this.named(name, null, parameters));
  }

  /** Opens a page that has no name of its own; a second one of the same kind on top of it is refused. */
  openPage<T = unknown>(page: Binding, args?: unknown): Promise<T | null> | null {
    if (this.page?.name === "" && this.page.binding?.view === page.view) return null;
    const layer = new Layer(this, { kind: "page", name: "", arguments: args });
    layer.start(page);
    return this.push(layer) as Promise<T | null>;
  }

  /** The named page takes the place of the topmost one, which hands back nothing, as does what lies over it. */
  replace<N extends NameIn<P>>(name: N, ...[args]: Arguments<P[N]>): Answer<P[N]> | null {
    if (this.isOnTop(name)) return null;
    const kept = this.layers.slice(0, this.page ? this.layers.indexOf(this.page) : 0);
    const layer = this.named(name, args);
    this.change([...kept, layer]);
    return layer.result as Answer<P[N]>;
  }

  /** The same the other way round: the topmost page goes back, and the named one comes to sight below it. */
  goBackTo<N extends NameIn<P>>(name: N, ...[args]: Arguments<P[N]>): void {
    const { page } = this;
    if (!page || !this.ready.has(name)) return void this.replace(name, ...([args] as Arguments<P[N]>));
    if (this.isOnTop(name)) return;
    this.change([...this.layers.slice(0, this.layers.indexOf(page)), this.named(name, args, undefined, page)]);
  }

  /** The named page becomes the only one. */
  reset<N extends NameIn<P>>(name: N, ...[args]: Arguments<P[N]>): Answer<P[N]> {
    const layer = this.named(name, args);
    this.change([layer]);
    return layer.result as Answer<P[N]>;
  }

  /** Closes everything above the topmost page of that name, which is told the news; does nothing when there is none. */
  backTo<N extends NameIn<P>>(name: N, news: NewsOf<P[N]> | null = null) {
    const at = this.layers.findLastIndex((layer) => layer.kind === "page" && layer.name === name);
    if (at >= 0) this.change(this.layers.slice(0, at + 1), { news });
  }

  /** Loads pages ahead, so that they open at once: one by one, which leaves room for what is tapped meanwhile. */
  preload(...[name, ...others]: NameIn<P>[]) {
    const goOn = () => this.preload(...others);
    if (name) void this.fetch(name).then(goOn, goOn);
  }

  /** The back key: closes the top layer if it lets go. False when nothing is left to close. */
  back(): boolean {
    const top = this.top;
    if (!top) return false;
    if (!top.allowsBack()) return true;
    if (this.layers.length === 1) return false;
    if (top.kind === "page" || top.dismissible) top.close();
    return true;
  }

  /** The content may have a script of its own: `openSheet(import("./choice").then(({ Choice }) => <Choice />))`. */
  openSheet<T = unknown>(content: ReactNode, options: Pick<LayerOptions, "dismissible"> = {}): Promise<T | null> {
    const isLate = content instanceof Promise;
    const layer = this.above("sheet", isLate ? null : content, options);
    const result = this.push(layer) as Promise<T | null>;
    if (isLate) void this.fill(layer, content); // the sign of waiting belongs to the sheet
    return result;
  }

  openDialog<T = unknown>(content: ReactNode, options: Pick<LayerOptions, "dismissible"> = {}): Promise<T | null> {
    return this.push(this.above("dialog", content, options)) as Promise<T | null>;
  }

  private above(kind: "sheet" | "dialog", content: ReactNode, options: Pick<LayerOptions, "dismissible">) {
    return new Layer(this, { kind, name: "", content, opener: this.top, ...options });
  }

  /** The nearest logic of that class that is alive on the stack, from the top. */
  peek<T extends object>(type: LogicClass<T>): T | undefined {
    for (const layer of [...this.layers].reverse()) {
      const logic = layer.peek(type);
      if (logic) return logic;
    }
    return undefined;
  }

  /** Only for layers, which close themselves. */
  remove(layer: Layer, result: unknown) {
    if (this.layers.includes(layer)) {
      this.change(
        this.layers.filter((other) => other !== layer),
        { result, news: result },
      );
    }
  }

  /** A page opened with parameters is never taken for the page that is asked for. */
  private isOnTop(name: string): boolean {
    const page = this.page;
    return !!page && page.name === name && Object.keys(page.parameters).length === 0;
  }

  private push(layer: Layer): Promise<unknown> {
    this.change([...this.layers, layer]);
    return layer.result;
  }

  /**
   * The one place where the stack changes: ends what has left it with the result, then tells who is covered, and the news to
   * who is on top again.
   */
  private change(layers: readonly Layer[], { result = null, news = null }: { result?: unknown; news?: unknown } = {}) {
    const before = this.layers;
    const [oldTop, newTop] = [before.at(-1), layers.at(-1)];
    this.layers = layers;
    for (const layer of [...before].reverse()) if (!layers.includes(layer)) layer.end(result);
    if (newTop !== oldTop) cancelGestures();
    if (newTop === oldTop || newTop !== this.top) return;
    if (newTop && before.includes(newTop)) newTop.each((logic) => logic.onUncovered?.(news));
    else if (oldTop?.isOpen) oldTop.each((logic) => logic.onCovered?.());
  }

  /** Something has changed that the page on top may show: it looks again, as if another one had closed above it. */
  lookAgain() {
    this.top?.each((logic) => logic.onUncovered?.(null));
  }

  /** What a page was for is done: it closes. Where the user has left it before, the page on top looks again. */
  finish<R>(page: Layer<unknown, R>, result: R | null = null) {
    if (page.isOpen) page.close(result);
    else this.lookAgain();
  }

  private named(name: string, args: unknown, parameters?: Record<string, string>, under?: Layer): Layer {
    const layer = new Layer(this, { kind: "page", name, arguments: args, parameters, under });
    const page = this.ready.get(name);
    if (page) layer.start(page);
    else queueMicrotask(() => this.load(layer)); // it is on the stack by then: the sign of waiting is its own
    return layer;
  }

  private async load(layer: Layer) {
    const hide = taskFeedback.busy("");
    try {
      await Promise.race([withTimeout(this.fetch(layer.name)), layer.result]); // whoever goes back does not wait
      if (layer.isOpen) layer.start(this.ready.get(layer.name)!);
    } catch (error) {
      this.onFailed(error);
      // Without the lowest page nothing would be left to see.
      if (this.layers[0] === layer) setTimeout(() => layer.isOpen && this.load(layer), RETRY);
      else layer.close();
    } finally {
      hide();
    }
  }

  private async fill(sheet: Layer, content: Promise<ReactNode>) {
    const shown = await this.loadModule(Promise.race([content, sheet.result as Promise<null>]));
    if (shown === null) sheet.close();
    else sheet.content = shown;
  }

  /** Shows that a script of its own is on its way; null, and a word about it, when that does not come. */
  async loadModule<T>(script: Promise<T>): Promise<T | null> {
    const hide = taskFeedback.busy("");
    try {
      return await withTimeout(script);
    } catch (error) {
      this.onFailed(error);
      return null;
    } finally {
      hide();
    }
  }

  private async fetch(name: string) {
    if (this.ready.has(name)) return;
    const load = (this.routes[name as keyof P] ?? (await this.later())[name as keyof P]) as Page;
    this.ready.set(name, await load());
  }
}

/** A script that has not come after so long is taken for lost. */
export const scripts = { patience: 15_000 };

export function withTimeout<T>(script: Promise<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    const end = setTimeout(() => reject(new Error("The script did not come")), scripts.patience);
    script.then(resolve, reject).finally(() => clearTimeout(end));
  });
}

export const navigator = new Navigator<Pages>();

const services = new Map<LogicClass, object>();

/** Puts a service that lives for the whole run; `find` then knows it. */
export function put<T extends object>(service: T): T {
  services.set(service.constructor as LogicClass<T>, service);
  return service;
}

/** A logic that is alive on the stack, nearest to the top, or a service of the run. */
export function find<T extends object>(type: LogicClass<T>): T {
  const found = find.optional(type);
  if (!found) throw new Error(`${type.name} is not there`);
  return found;
}

find.optional = <T extends object>(type: LogicClass<T>): T | undefined =>
  (services.get(type) as T | undefined) ?? navigator.peek(type);
