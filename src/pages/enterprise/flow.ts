import { followOwnRecord } from "@/controller/follow_own_record";
import { MessageManager } from "@/controller/message_manager";
import { ProfileController } from "@/controller/profile_controller";
import { Layer } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import { type ApiResponse, NotGranted } from "@/net/api_response";
import { once } from "@/net/idempotency";

/**
 * A step on a recruiter's road into a company: `send` hands the server what `details` gives, then the page opens that the
 * server says is next. What it has taken is not sent again: if only the user record fails to come, the next tap asks for
 * that alone. Who was refused because another phone of theirs has gone on meanwhile is led on too.
 *
 *   readonly join = flowStep(
 *     () => ({ ...this.form.values, flowId: flowIds().flowId }),
 *     EnterpriseApi.askToJoin,
 *     this.form, // the page's `FlowForm`, if it has one
 *   );
 */
export function flowStep<T>(
  details: () => T,
  send: (details: T) => Promise<ApiResponse<unknown>>,
  form?: { taken(): void },
): Task {
  const page = Layer.making;
  const sendOnce = once(send);
  const profile = find(ProfileController);
  const place = () => `${profile.userSettingStep} ${profile.inviteJoinCompanyId}`;
  const begun = place();
  /** While another page stood above, or by another phone. */
  const hasMoved = () => place() !== begun;
  let taken = "";
  return new Task(
    async (ask) => {
      const said = details();
      if (!hasMoved() && taken !== JSON.stringify(said)) {
        const reply = await ask(sendOnce(said));
        if (!reply.isSuccess) {
          if (!reply.isLost && (await profile.getUserInfo()) && hasMoved()) return lead(page);
          throw new NotGranted(reply);
        }
        taken = JSON.stringify(said);
        form?.taken();
      }
      if (await ask(goOn(page))) taken = ""; // whoever is still here is asked for it again
    },
    { busy: "" },
  );
}

/** Asks the server where the road goes on, and goes there if the page that asks is still on top. False when nobody knows. */
export async function goOn(page: Layer | null): Promise<boolean> {
  const isKnown = await find(ProfileController).getUserInfo();
  if (isKnown) lead(page);
  return isKnown;
}

/** Opens the page that the server has named last, if the one that asks is still on top. */
export function lead(page: Layer | null) {
  const profile = find(ProfileController);
  if (profile.userSettingStep !== null && navigator.page === page) profile.toNextPage(profile.userSettingStep);
}

/** By which the server knows how far the signed-in recruiter has come, and the review of it. */
export function flowIds() {
  const { flowId = null, approve } = find(ProfileController).userInfo ?? {};
  return { flowId, approveId: approve?.approveId ?? null };
}

/** Of the company that is being founded. */
export const companyName = () => find(ProfileController).userInfo?.corporationName ?? "";

/** Whether the company proves its bank account as well, by a transfer: not everywhere does the operator ask for that. */
export const isToPay = () => !!find(ProfileController).userInfo?.bankAccountNumber;

/** Why the last review has refused the company: the money that was to come ("1") or the licence ("2"). */
export const failCauses = () =>
  (find(ProfileController).userInfo?.approve?.failCause ?? []).filter(({ step }) => step !== "1" || isToPay());
export const causeOf = (fault: "1" | "2") => failCauses().find(({ step }) => step === fault)?.cause;

/** For a page that shows what the operator decides: calls when the user's own record may have changed, also after the server's new start. */
export function follow(page: Layer, renew: () => unknown) {
  const { hxUname, hxPass } = find(ProfileController).userInfo ?? {};
  if (hxUname && hxPass) void MessageManager.loginHX(hxUname, hxPass);
  page.whileOpen(followOwnRecord(renew));
}
