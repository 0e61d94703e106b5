import { firstQuestions } from "@/net/first_questions";
import { protectedStorage } from "@/platform/storage/protected_storage";

/** Small, and a script of its own: it runs while the large ones still arrive (`earliest` in `scripts/build_steps.ts`). */
export const storageIsOpen = protectedStorage.open();
storageIsOpen.then(() => firstQuestions.askAgain()).catch(() => {});
