import type { CardKind } from "@/shared/prop_kind";

/** Where each kind of card is bought and put to use, where one reads what it has brought, and whether it is for one post. */
export const cardPages = {
  CHAT: {
    shop: "/job_management/prop/chat",
    use: "/job_management/prop_chat_use",
    effect: "/job_management/prop_chat_details",
    isForPost: false,
  },
  EXPOSURE: {
    shop: "/job_management/prop/exposure",
    use: "/job_management/prop_exposure_use",
    effect: "/job_management/prop_exposure_details",
    isForPost: true,
  },
} as const satisfies Record<CardKind, object>;
