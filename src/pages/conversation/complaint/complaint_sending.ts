import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { ApiResponse, granted, Once } from "@/net/api_response";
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

/** Sends a form's complaint. What an earlier try may have brought to the server is not sent again, unless it has other proof. */
export class ComplaintSending {
  private readonly sending = new Once();

  run(complaint: Complaint) {
    const { userId, hxUname } = find(ProfileController).userInfo ?? {};
    const imgUrls = `[${complaint.imgUrls.join(", ")}]`;
    return this.sending.run(
      () => MessageApi.submitComplaintRecord({ complainant: userId, complainantHx: hxUname, ...complaint, imgUrls }),
      async () => {
        const { records } = await granted(MessageApi.getReportRecordList(1));
        const newest = records?.[0];
        const isThis =
          newest?.respondentId === complaint.respondent && newest.remark === complaint.reasonContent.trim();
        const known = isThis && (await granted(MessageApi.getReportRecordInfo(newest.id ?? 0)));
        return known && known.imgUrls === imgUrls ? new ApiResponse() : null;
      },
    );
  }
}
