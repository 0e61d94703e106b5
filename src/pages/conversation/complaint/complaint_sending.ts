/*
 * Completes a form's complaint with the user's ids from the profile and submits it, with the
 * picture paths written as one string.
 */
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { type ComplaintForm, MessageApi } from "@/net/apis/message_api";

interface Complaint extends Omit<ComplaintForm, "complainant" | "complainantHx" | "imgUrls"> {
  imgUrls: readonly string[];
}

/** Sends a form's complaint in the user's name. */
export function sendComplaint({ imgUrls, ...complaint }: Complaint) {
  const { userId, hxUname } = find(ProfileController).userInfo ?? {};
  // Paths a.png and b.png become "[a.png, b.png]"; no pictures give "[]".
  const files = `[${imgUrls.join(", ")}]`;
  return MessageApi.submitComplaintRecord({
    complainant: userId,
    complainantHx: hxUname,
    ...complaint,
    imgUrls: files,
  });
}
