import { makeAutoObservable, observableRef } from "mobx";
import type { ReactNode } from "react";
import { type Binding, Layer, type LayerOptions, type LogicClass } from "./layer";
import { taskSigns } from "./task";

/** Where the page of a name comes from; loaded when the name is opened. */
export type RouteTable = Record<string, () => Promise<Binding>>;

/** How long the only page waits before it is loaded again. */
const RETRY = 3000;

/**
 * The one stack of everything that opens: pages, sheets and dialogs. A page opened by name is not opened again while it
 * is on top; `null` says that nothing was opened.
 */
export class Navigator {
  /** From the bottom to the top. */
  layers: readonly Layer[] = [];
  /** A page could not be loaded; the app says how that is shown. */
  onFailed: (error: unknown) => void = () => {};

  constructor(private routes: RouteTable = {}) {
    makeAutoObservable<this, "routes">(
      this,
      { layers: observableRef, routes: false, onFailed: false },
      { autoBind: true },
    );
  }

  setRoutes(routes: RouteTable) {
    this.routes = routes;
  }

  get top(): Layer | undefined {
    return this.layers.at(-1);
  }

  /** The topmost page, whatever sheets and dialogs lie over it. */
  get page(): Layer | undefined {
    return this.layers.findLast((layer) => layer.kind === "page");
  }

  /** Opens a named page on top and hands back what it closes with. */
  open<T = unknown>(name: string, args?: unknown, query?: Record<string, string>): Promise<T | null> | null {
    if (this.isOnTop(name)) return null;
    return this.push(this.named(name, args, query)) as Promise<T | null>;
  }

  /** Opens a page that has no name of its own; a second one of the same kind on top of it is refused. */
  openPage<T = unknown>(page: Binding, args?: unknown): Promise<T | null> | null {
    if (this.page?.name === "" && this.page.binding?.view === page.view) return null;
    const layer = new Layer(this, { kind: "page", name: "", arguments: args });
    this.bind(layer, page);
    return this.push(layer) as Promise<T | null>;
  }

  /** The named page takes the place of the topmost one, which hands back nothing, as does what lies over it. */
  replace(name: string, args?: unknown): Promise<unknown> | null {
    if (this.isOnTop(name)) return null;
    const kept = this.layers.slice(0, this.page ? this.layers.indexOf(this.page) : 0);
    const layer = this.named(name, args);
    this.change([...kept, layer]);
    return layer.result;
  }

  /** The named page becomes the only one. */
  reset(name: string, args?: unknown): Promise<unknown> {
    const layer = this.named(name, args);
    this.change([layer]);
    return layer.result;
  }

  /** Closes everything above the topmost page of that name; does nothing when there is none. */
  backTo(name: string) {
    const at = this.layers.findLastIndex((layer) => layer.kind === "page" && layer.name === name);
    if (at >= 0) this.change(this.layers.slice(0, at + 1));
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

  openSheet<T = unknown>(content: ReactNode, options: Pick<LayerOptions, "dismissible"> = {}): Promise<T | null> {
    return this.push(new Layer(this, { kind: "sheet", name: "", content, ...options })) as Promise<T | null>;
  }

  openDialog<T = unknown>(content: ReactNode, options: Pick<LayerOptions, "dismissible"> = {}): Promise<T | null> {
    return this.push(new Layer(this, { kind: "dialog", name: "", content, ...options })) as Promise<T | null>;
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
        result,
      );
    }
  }

  /** A page opened with parameters is never taken for the page that is asked for. */
  private isOnTop(address: string): boolean {
    const page = this.page;
    return !!page && page.name === address.split("?")[0] && Object.keys(page.parameters).length === 0;
  }

  private push(layer: Layer): Promise<unknown> {
    this.change([...this.layers, layer]);
    return layer.result;
  }

  /** The one place where the stack changes: ends what has left it, then tells who is covered or on top again. */
  private change(layers: readonly Layer[], result: unknown = null) {
    const before = this.layers;
    const [oldTop, newTop] = [before.at(-1), layers.at(-1)];
    this.layers = layers;
    for (const layer of [...before].reverse()) if (!layers.includes(layer)) layer.end(result);
    if (newTop === oldTop || newTop !== this.top) return;
    if (newTop && before.includes(newTop)) newTop.each((logic) => logic.onUncovered?.(result));
    else if (oldTop?.isOpen) oldTop.each((logic) => logic.onCovered?.());
  }

  private named(address: string, args: unknown, query?: Record<string, string>): Layer {
    const [name = "", ...search] = address.split("?");
    const parameters = { ...Object.fromEntries(new URLSearchParams(search.join("?"))), ...query };
    const layer = new Layer(this, { kind: "page", name, arguments: args, parameters });
    void this.load(layer);
    return layer;
  }

  private async load(layer: Layer) {
    const load = this.routes[layer.name] ?? (() => Promise.reject(new Error(`No page is called ${layer.name}`)));
    const hide = taskSigns.busy("");
    try {
      const page = await Promise.race([load(), layer.result]); // whoever goes back does not wait
      if (layer.isOpen) this.bind(layer, page as Binding);
    } catch (error) {
      this.onFailed(error);
      // Without the only page nothing would be left to see.
      if (this.layers.length === 1) setTimeout(() => layer.isOpen && this.load(layer), RETRY);
      else layer.close();
    } finally {
      hide();
    }
  }

  /** The page's logics start with it, not with its first drawing. */
  private bind(layer: Layer, page: Binding) {
    for (const type of page.logics) layer.use(type);
    layer.binding = page;
  }
}

export const navigator = new Navigator();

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
