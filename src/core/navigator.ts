import { makeAutoObservable, observableRef } from "mobx";
import type { ReactNode } from "react";
import { type Binding, Layer, type LayerOptions, type LogicClass } from "./layer";

/** Where the page of a name comes from; loaded when the name is opened. */
export type RouteTable = Record<string, () => Promise<Binding>>;

interface Asked {
  arguments?: unknown;
  query?: Record<string, string>;
}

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
    return this.push(this.named(name, { arguments: args, query })) as Promise<T | null>;
  }

  /** Opens a page that has no name of its own; a second one of the same kind on top of it is refused. */
  openPage<T = unknown>(page: Binding, args?: unknown): Promise<T | null> | null {
    if (this.page?.binding === page) return null;
    const layer = new Layer(this, { kind: "page", name: "", arguments: args });
    return this.push(this.bind(layer, page)) as Promise<T | null>;
  }

  /** The named page takes the place of the topmost one, which hands back nothing. */
  replace(name: string, args?: unknown): Promise<unknown> | null {
    if (this.isOnTop(name)) return null;
    const before = this.page;
    const result = this.push(this.named(name, { arguments: args }));
    before?.close();
    return result;
  }

  /** The named page becomes the only one. */
  reset(name: string, args?: unknown): Promise<unknown> {
    const before = this.layers;
    const layer = this.named(name, { arguments: args });
    this.layers = [layer];
    for (const gone of [...before].reverse()) gone.end(null);
    return layer.result;
  }

  /** Closes everything above the topmost page of that name; does nothing when there is none. */
  backTo(name: string) {
    const at = this.layers.findLastIndex((layer) => layer.kind === "page" && layer.name === name);
    if (at < 0) return;
    for (const layer of this.layers.slice(at + 1).reverse()) layer.close();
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
    if (!this.layers.includes(layer)) return;
    const wasTop = this.top === layer;
    this.layers = this.layers.filter((other) => other !== layer);
    layer.end(result);
    if (wasTop) this.top?.each((logic) => logic.onUncovered?.(result));
  }

  private isOnTop(name: string): boolean {
    const page = this.page;
    return page?.name === name && Object.keys(page.parameters).length === 0;
  }

  private push(layer: Layer): Promise<unknown> {
    this.top?.each((logic) => logic.onCovered?.());
    this.layers = [...this.layers, layer];
    return layer.result;
  }

  private named(address: string, asked: Asked): Layer {
    const [name = "", search = ""] = address.split("?", 2);
    const parameters = { ...Object.fromEntries(new URLSearchParams(search)), ...asked.query };
    const layer = new Layer(this, { kind: "page", name, arguments: asked.arguments, parameters });
    const load = this.routes[name];
    const loading = load ? load() : Promise.reject(new Error(`No page is called ${name}`));
    loading.then(
      (page) => this.bind(layer, page),
      (error) => {
        layer.close();
        this.onFailed(error);
      },
    );
    return layer;
  }

  /** The page's logics start with it, not with its first drawing. */
  private bind(layer: Layer, page: Binding): Layer {
    if (!layer.isOpen) return layer;
    layer.binding = page;
    for (const type of page.logics) layer.use(type);
    return layer;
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
  navigator.peek(type) ?? (services.get(type) as T | undefined);
