import type { ApiResponse } from "@/net/api_response";
import { fromVisit } from "@/net/idempotency";
import { newKey } from "@/platform/network/transport";
import { VelmoraDialog } from "@/widgets/velmora_dialog";

interface Question {
  /** What was done. */
  title: string;
  content: string;
  okText: string;
}

/** What the user asks for was done for them earlier, and nobody told them: true when they want it once more. */
export const wantsAnother = async (question: Question): Promise<boolean> =>
  !!(await VelmoraDialog.showAlert({ ...question, cancelText: "不用了" }));

/**
 * For a page's logic: an operation that is done `once` for one wish. Where an earlier visit to the page has done it, and the
 * answer got lost, the user reads so before it is done for this one: null when they want nothing more. Who has left is not asked.
 */
export function onceHere<A extends unknown[], T>(
  operation: (...args: A) => Promise<ApiResponse<T>>,
  isHere: () => boolean,
  question: Question,
) {
  const visit = newKey();
  return async (...args: A): Promise<ApiResponse<T> | null> => {
    const ask = () => fromVisit(visit, () => operation(...args));
    const reply = await ask();
    if (!reply.isEarlier || !isHere()) return reply;
    return (await wantsAnother(question)) ? ask() : null;
  };
}
