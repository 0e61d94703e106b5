/** Signs in with Apple, asking for e-mail and name: the identity token, or null when the user leaves it. */
export async function requestAppleCredential(): Promise<string | null> {
  const { askStandIn } = await import("../stand_in/stand_in_sheet");
  return (await askStandIn("通过 Apple 登录（模拟）", "apple-ok")).code;
}
