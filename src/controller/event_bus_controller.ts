import { EventBus } from "@/core/event_bus";

/** The app's event bus; its events are in common/event_model.ts. */
export const EventBusController = { eventBus: new EventBus() };
