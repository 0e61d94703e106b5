type EventClass<E> = abstract new (...args: never[]) => E;
type Listener = (event: never) => void;

/** Publish and subscribe, by the event's class. Listeners run in order, after the code that fires has returned. */
export class EventBus {
  private readonly listeners = new Map<EventClass<unknown>, Set<Listener>>();

  /** Returns what unsubscribes. */
  on<E>(type: EventClass<E>, listener: (event: E) => void): () => void {
    const listeners = this.listeners.get(type) ?? new Set();
    const subscription: Listener = (event: E) => listener(event); // its own, even when a listener subscribes twice
    this.listeners.set(type, listeners.add(subscription));
    return () => void listeners.delete(subscription);
  }

  fire(event: object) {
    const listeners = this.listeners.get(event.constructor as EventClass<unknown>);
    for (const listener of [...(listeners ?? [])]) {
      queueMicrotask(() => listeners?.has(listener) && listener(event as never));
    }
  }
}
