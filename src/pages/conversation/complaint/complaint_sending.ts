import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { MessageApi } from "@/net/apis/message_api";

interface Complaint {
  respondent: number;
  respondentHx: string;
  typeId: number;
  reasonIds: string | number | null;
  reasonContent: string;
  imgUrls: readonly string[];
  resumeId: number;
  positionId: number;
  interviewRecordId?: number;
}

/** Sends a form's complaint in the user's name. */
export function sendComplaint({ imgUrls, ...complaint }: Complaint) {
  const { userId, hxUname } = find(ProfileController).userInfo ?? {};
  const files = `[${imgUrls.join(", ")}]`;
  return MessageApi.submitComplaintRecord({
    complainant: userId,
    complainantHx: hxUname,
    ...complaint,
    imgUrls: files,
  });
}
