/*
 * Checks in a browser that the email fields of two pages, asking to join a company and accepting
 * an invitation, keep a long address whole.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { ProfileController } from "@/controller/profile_controller";
import { put } from "@/core/navigator";
import { transport } from "@/platform/network/transport";
import { openPage } from "@/testing/phone";
import { InviteJoinCompanyBinding } from "./invite_join_company/invite_join_company_view";
import { JoinCompanyBinding } from "./join_company/join_company_view";

/**
 * At 35 characters, this would be cut by a field with a smaller maxLength, and the last
 * expectation would fail.
 */
const EMAIL = "fang.xiaobei@qinghe-software.com.cn";

test.each([
  ["to ask a company", JoinCompanyBinding],
  ["to accept an invitation", InviteJoinCompanyBinding],
])("an address of any length can be given %s", async (_, binding) => {
  // Set before the page opens, so that its requests get this fixed reply.
  transport.fetch = async () => Response.json({ code: 500 });
  put(new ProfileController());
  await openPage(binding);
  const field = page.getByRole("textbox", { name: "邮箱" });
  await userEvent.type(field, EMAIL);
  await expect.element(field).toHaveValue(EMAIL);
});
