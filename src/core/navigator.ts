import { makeAutoObservable, observableRef } from "mobx";
import type { ComponentType, ReactNode } from "react";
import { cancelGestures } from "./gestures";
import {
  type ArgsOf,
  type Binding,
  Layer,
  type LayerOptions,
  type LogicClass,
  type Page,
  type Pages,
  type ResultOf,
} from "./layer";
import { taskFeedback } from "./task";

// biome-ignore lint/suspicious/noExplicitAny: a table of any pages
type AnyPages = Record<string, Page<any, any, any>>;
type NameIn<P> = keyof P & string;
type NewsOf<T> = T extends Page<unknown, unknown, infer N> ? N : never;
/** `open("/name")` or `open("/name", args)`, as the route says. */
export type Arguments<T> = undefined extends ArgsOf<T> ? [args?: ArgsOf<T>] : [args: ArgsOf<T>];
type Answer<T> = Promise<ResultOf<T> | null>;

/** In milliseconds, for the lowest page, without which there is nothing to see. */
const RETRY_AFTER = 3000;

/**
 * The back stack: every page, sheet and dialog that is open. Opening gives a promise of what the layer closes with; or `null`
 * when that page is on top already, so that a double tap opens it once.
 */
export class Navigator<P = AnyPages> {
  /** The lowest first. */
  layers: readonly Layer[] = [];
  /** A page's script could not be loaded. Set by the app, as the next two. */
  onFailed: (error: unknown) => void = () => {};
  /** An error in a layer's logic or view, to be logged. */
  onBroken: (error: unknown) => void = () => {};
  /** Drawn in place of a layer with an error. */
  broken: ComponentType<{ layer: Layer }> = () => null;
  readonly #loaded = new Map<string, Binding>();
  #later: () => Promise<Partial<P>> = async () => ({});

  constructor(private routes: Partial<NoInfer<P>> = {}) {
    makeAutoObservable<this, "routes">(
      this,
      { layers: observableRef, routes: false, onFailed: false, onBroken: false, broken: false },
      { autoBind: true },
    );
  }

  /** `later` loads the table of all other pages. */
  setRoutes<First extends Partial<NoInfer<P>>>(
    first: First,
    later: () => Promise<Omit<NoInfer<P>, keyof First>> = async () => ({}) as never,
  ) {
    this.routes = first;
    this.#later = later as () => Promise<Partial<P>>;
    this.#loaded.clear();
  }

  get top(): Layer | undefined {
    return this.layers.at(-1);
  }

  /** The topmost page, below any sheets and dialogs. */
  get page(): Layer | undefined {
    return this.layers.findLast((layer) => layer.kind === "page");
  }

  /** Opens a page on top (push). */
  open<N extends NameIn<P>>(name: N, ...[args]: Arguments<P[N]>): Answer<P[N]> | null {
    if (this.isOnTop(name)) return null;
    return this.push(this.named(name, args)) as Answer<P[N]>;
  }

  /** For pages that can lie over another one of the same name, each with its own address: web pages, say. */
  openAddress(name: NameIn<P>, parameters: Record<string, string>): Promise<unknown> | null {
    if (this.isOnTop(name)) return null;
    return this.push(this.named(name, null, parameters));
  }

  /** Opens a page without a route. */
  openPage<T = unknown>(page: Binding, args?: unknown): Promise<T | null> | null {
    if (this.page?.name === "" && this.page.binding?.view === page.view) return null;
    const layer = new Layer(this, { kind: "page", name: "", arguments: args });
    layer.start(page);
    return this.push(layer) as Promise<T | null>;
  }

  /** Opens a page in place of the topmost one, which closes without a result. */
  replace<N extends NameIn<P>>(name: N, ...[args]: Arguments<P[N]>): Answer<P[N]> | null {
    if (this.isOnTop(name)) return null;
    const kept = this.layers.slice(0, this.page ? this.layers.indexOf(this.page) : 0);
    const layer = this.named(name, args);
    this.change([...kept, layer]);
    return layer.result as Answer<P[N]>;
  }

  /** As `replace`, but it looks like going back: the topmost page slides away, and the new one lies below. */
  goBackTo<N extends NameIn<P>>(name: N, ...[args]: Arguments<P[N]>): void {
    const { page } = this;
    if (!page || !this.#loaded.has(name)) return void this.replace(name, ...([args] as Arguments<P[N]>));
    if (this.isOnTop(name)) return;
    this.change([...this.layers.slice(0, this.layers.indexOf(page)), this.named(name, args, undefined, page)]);
  }

  /** Closes everything and opens this page. */
  reset<N extends NameIn<P>>(name: N, ...[args]: Arguments<P[N]>): Answer<P[N]> {
    const layer = this.named(name, args);
    this.change([layer]);
    return layer.result as Answer<P[N]>;
  }

  /** Closes everything above the page of that name, whose `onUncovered` gets the news. Does nothing if it isn't open. */
  backTo<N extends NameIn<P>>(name: N, news: NewsOf<P[N]> | null = null) {
    const at = this.layers.findLastIndex((layer) => layer.kind === "page" && layer.name === name);
    if (at >= 0) this.change(this.layers.slice(0, at + 1), { news });
  }

  /** Loads the scripts of pages ahead of time; one by one, so that what is tapped meanwhile does not wait for all. */
  preload(...[name, ...others]: NameIn<P>[]) {
    const goOn = () => this.preload(...others);
    if (name) void this.fetch(name).then(goOn, goOn);
  }

  /** The back key. False when there is nothing left to close, and the app may be left. */
  back(): boolean {
    const top = this.top;
    if (!top) return false;
    if (!top.allowsBack()) return true;
    if (this.layers.length === 1) return false;
    if (top.kind === "page" || top.dismissible) top.close();
    return true;
  }

  /** Can load the content on demand: `openSheet(import("./choice").then(({ Choice }) => <Choice />))`. */
  openSheet<T = unknown>(content: ReactNode, options: Pick<LayerOptions, "dismissible"> = {}): Promise<T | null> {
    const isLate = content instanceof Promise;
    const layer = this.above("sheet", isLate ? null : content, options);
    const result = this.push(layer) as Promise<T | null>;
    if (isLate) void this.fill(layer, content); // after `push`: the loading sign is the sheet's
    return result;
  }

  openDialog<T = unknown>(content: ReactNode, options: Pick<LayerOptions, "dismissible"> = {}): Promise<T | null> {
    return this.push(this.above("dialog", content, options)) as Promise<T | null>;
  }

  private above(kind: "sheet" | "dialog", content: ReactNode, options: Pick<LayerOptions, "dismissible">) {
    return new Layer(this, { kind, name: "", content, opener: this.top, ...options });
  }

  /** The topmost logic of that class; undefined when there is none. */
  peek<T extends object>(type: LogicClass<T>): T | undefined {
    for (const layer of [...this.layers].reverse()) {
      const logic = layer.peek(type);
      if (logic) return logic;
    }
    return undefined;
  }

  /** For `Layer.close` alone. */
  remove(layer: Layer, result: unknown) {
    if (this.layers.includes(layer)) {
      this.change(
        this.layers.filter((other) => other !== layer),
        { result, news: result },
      );
    }
  }

  /** Pages opened by `openAddress` don't count. */
  private isOnTop(name: string): boolean {
    const page = this.page;
    return !!page && page.name === name && Object.keys(page.parameters).length === 0;
  }

  private push(layer: Layer): Promise<unknown> {
    this.change([...this.layers, layer]);
    return layer.result;
  }

  /** Every change of the stack: closes the layers that are gone, then calls `onUncovered` or `onCovered`. */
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

  /** Has the top layer reload what it shows, as if another one had closed above it. */
  lookAgain() {
    this.top?.each((logic) => logic.onUncovered?.(null));
  }

  /** Closes a page that has done its work. If the user has left it already, the top layer reloads instead. */
  finish<R>(page: Layer<unknown, R>, result: R | null = null) {
    if (page.isOpen) page.close(result);
    else this.lookAgain();
  }

  private named(name: string, args: unknown, parameters?: Record<string, string>, under?: Layer): Layer {
    const layer = new Layer(this, { kind: "page", name, arguments: args, parameters, under });
    const page = this.#loaded.get(name);
    if (page) layer.start(page);
    else queueMicrotask(() => this.load(layer)); // on the stack by then: the loading sign is its own
    return layer;
  }

  private async load(layer: Layer) {
    const hide = taskFeedback.busy("");
    try {
      await Promise.race([withTimeout(this.fetch(layer.name)), layer.result]); // ends when the user goes back
      if (layer.isOpen) layer.start(this.#loaded.get(layer.name)!);
    } catch (error) {
      this.onFailed(error);
      if (this.layers[0] === layer) setTimeout(() => layer.isOpen && this.load(layer), RETRY_AFTER);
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

  /** Loads a script on demand: `loadModule(import("./dialog"))`. Shows a loading sign; null, and a toast, when it fails. */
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

  /**
   * For a page that answers what can't be taken back, and is fetched before that: who reads that the page didn't come would do
   * it again. Shows a loading sign; false, and a toast, when it fails.
   */
  async isAtHand(name: NameIn<P>): Promise<boolean> {
    return this.#loaded.has(name) || !!(await this.loadModule(this.fetch(name).then(() => true)));
  }

  private async fetch(name: string) {
    if (this.#loaded.has(name)) return;
    const load = (this.routes[name as keyof P] ?? (await this.#later())[name as keyof P]) as Page;
    this.#loaded.set(name, await load());
  }
}

/** In milliseconds; shorter in tests. */
export const scripts = { patience: 15_000 };

export function withTimeout<T>(script: Promise<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    const end = setTimeout(() => reject(new Error("The script did not come")), scripts.patience);
    script.then(resolve, reject).finally(() => clearTimeout(end));
  });
}

export const navigator = new Navigator<Pages>();

const services = new Map<LogicClass, object>();

/** Registers a service that lives as long as the app: `find(ProfileController)` then gives it. */
export function put<T extends object>(service: T): T {
  services.set(service.constructor as LogicClass<T>, service);
  return service;
}

/** A service, or the topmost logic of that class (service locator). Throws when there is none; `find.optional` doesn't. */
export function find<T extends object>(type: LogicClass<T>): T {
  const found = find.optional(type);
  if (!found) throw new Error(`${type.name} is not there`);
  return found;
}

find.optional = <T extends object>(type: LogicClass<T>): T | undefined =>
  (services.get(type) as T | undefined) ?? navigator.peek(type);
