/*
 * Follows an invitation link from the login page to the invitation, for somebody who has to sign
 * in on the way.
 */
import { expect, test, vi } from "vitest";
import { RoleType } from "@/common/role_type";
import { navigator } from "@/core/navigator";
import { settled, signIn, startApp } from "@/testing/app";
import { HOUR } from "../../backend/clock";
import { followLink } from "./open_invitation";

test("whoever signs in to see an invitation sees it, also on a day when none comes by itself", async () => {
  const backend = startApp();
  // With no code in the page's own address, `openInvitation` leaves the browser history alone.
  vi.stubGlobal("location", { search: "" });
  const { invitations, invitedToday } = backend.world.team;
  const [code, { phone }] = invitations.entries()[0]!;
  const { id } = backend.world.account.accounts.where("phone", phone)[0]!;
  // Marks the account as already invited for another hour, so the page must come from the link and
  // not from the login itself.
  invitedToday.set(id, { until: backend.clock.now() + HOUR });
  backend.store.commit();
  void navigator.reset("/login");
  // Not awaited: it ends only after the sign-in below. The second parameter stands for those that
  // chat apps add.
  void followLink(`?invite=${code}&from=singlemessage`);
  await vi.waitFor(() => expect(navigator.top?.kind).toBe("dialog"), 10_000);
  // Until this dialog is closed, `openInvitation` doesn't begin to wait for the sign-in.
  navigator.top?.close();
  await settled();

  await signIn(backend, phone, RoleType.Recruitment);
  await vi.waitFor(() => expect(navigator.page?.name).toBe("/enterprise/invite_join_company"), 10_000);
});
