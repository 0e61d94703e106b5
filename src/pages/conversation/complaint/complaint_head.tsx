/*
 * Draws the two blocks that the complaint pages share: a head with the type and details of a
 * complaint, and the respondent with picture, name, company and post. The head ends in the
 * respondent's block, so a change to that block shows in both places.
 */
import type { ReportRecordListModelRecords } from "@/model/message/report_record_model";
import { joined } from "@/widgets/posts/post_texts";
import { NetImageDefaultStyle, SourceType, VelmoraImage } from "@/widgets/velmora_image";

/**
 * Picks just the fields that are drawn, so a caller needs no full record.
 */
type Complaint = Pick<
  ReportRecordListModelRecords,
  "typeName" | "details" | "respondentAvatar" | "respondentName" | "corporationName" | "outPost"
>;

/** What a complaint is about, and whom. */
export const ComplaintHead = ({ of: complaint }: { of: Complaint }) => (
  <>
    <span className="block text-16 font-bold">{complaint.typeName}问题</span>
    <span className="mt-6 block text-13 text-ink-faint">{complaint.details}</span>
    <span className="mt-20 block border-t border-ground pt-12">
      <Respondent of={complaint} />
    </span>
  </>
);

/**
 * Spans styled as blocks, not divs, because the record list puts this inside a button, where HTML
 * allows only phrasing content.
 */
export const Respondent = ({ of: complaint }: { of: Complaint }) => (
  <span className="flex items-center gap-12">
    <VelmoraImage
      source={complaint.respondentAvatar}
      sourceType={SourceType.NETIMAGE}
      netImageDefaultStyle={NetImageDefaultStyle.USER_AVATAR}
      width={36}
      height={36}
      radius={10}
      fit="cover"
    />
    <span className="min-w-0">
      <span className="block truncate text-13">{complaint.respondentName}</span>
      <span className="mt-2 block truncate text-11 text-ink-faint">
        {joined(complaint.corporationName, complaint.outPost)}
      </span>
    </span>
  </span>
);
