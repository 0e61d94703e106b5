import { anyText, int, record } from "@/core/record";

/** The company into which a colleague invites. */
export class InviteCompanyInfoModel extends record({
  trade: anyText,
  scale: anyText,
  innerPost: anyText,
  cname: anyText,
  logo: anyText,
  inviteUserName: anyText,
  financeStage: anyText,
  leaves: anyText, // the company to which the reader still belongs
  interviews: int, // theirs for that one, which are called off if they accept
  offers: int, // that nobody has answered: these, too
}) {}
