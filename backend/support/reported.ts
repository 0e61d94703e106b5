import dayjs from "dayjs";
import type { Account } from "../account/world.ts";
import { type Backend, refuse } from "../kit.ts";
import { SERVICE_PHONE } from "../reference/areas.ts";
import { keyIn } from "../storage/addresses.ts";
import type { Penalty } from "./world.ts";

/** What whoever is punished reads, wherever they meet it. */
export const inWords = ({ reason, result }: Penalty, who = "您") =>
  `${who}被举报“${reason}”，经核实属实，处理结果：${result}。如有疑问，请联系客服${SERVICE_PHONE}。`;

/** Somebody cancels their account: complaints stay, those about them and, with their proof, those that they have made. */
export function keepComplaints({ world }: Backend, { id, phone, nickName, recruiter }: Account): void {
  const { complaints } = world.support;
  const { outName = null, outPost = null, corporationId = null } = recruiter ?? {};
  const known = { nickName, recruiter: recruiter && { outName, outPost, corporationId, avatar: null } };
  for (const complaint of complaints.where("respondentId", id))
    complaint.gone = { ...(complaint.gone ?? known), phone };
  for (const { files } of complaints.peekWhere("userId", id))
    for (const address of files) {
      const file = world.storage.objects.get(keyIn(address));
      if (file?.owner === id) file.owner = 0;
    }
}

/** Whether the operator has closed somebody's account. */
export const isBanned = ({ world }: Backend, userId: number): boolean =>
  world.support.complaints.peekWhere("respondentId", userId).some(({ penalty }) => penalty?.isClosed);

/** Whoever takes a number answers for what is said about it, as they may have left and come back; a closed one is refused. */
export function answerFor({ world }: Backend, phone: string, userId: number): void {
  for (const complaint of world.support.complaints.where("gone.phone", phone)) {
    if (world.account.accounts.peek(complaint.respondentId)?.status === 1) continue; // they have another number by now
    if (complaint.penalty?.isClosed) refuse(inWords(complaint.penalty, "该手机号"));
    complaint.respondentId = userId;
  }
}

/** Refuses a post of somebody to whom publishing is barred. */
export function mustBeFreeToPublish({ world, clock }: Backend, userId: number, who = "您"): void {
  for (const { penalty } of world.support.complaints.peekWhere("respondentId", userId))
    if (penalty && penalty.until > clock.now())
      refuse(
        `${who}被举报“${penalty.reason}”，经核实属实，${dayjs(penalty.until).format("M月D日 HH:mm")}前不能发布职位`,
      );
}
