import type { ApiResponse } from "@/net/api_response";
import { fromVisit } from "@/net/idempotency";
import { newKey } from "@/platform/network/transport";
import { VelmoraDialog } from "@/widgets/velmora_dialog";

interface Question {
  title: string;
  content: string;
  okText: string;
}

/** Says that an earlier attempt has succeeded after all. True when the user wants it once more. */
export const wantsAnother = async (question: Question): Promise<boolean> =>
  !!(await VelmoraDialog.showAlert({ ...question, cancelText: "不用了" }));

/**
 * For an operation made by `once` or `onceEach`: when an earlier visit to the page has done it, and its answer got lost, asks the
 * user before doing it again. Null when they don't want that.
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
