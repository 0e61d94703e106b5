import { EventBus } from "@/core/event_bus";

/** Notices between screens that do not know each other; the events are in common/event_model. */
export const EventBusController = { eventBus: new EventBus() };
