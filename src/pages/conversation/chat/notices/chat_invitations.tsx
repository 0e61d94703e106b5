/*
 * Draws the cards that announce an interview or an offer over a chat. Both fill the same frame,
 * which brings the background and the button. That button only closes the layer with true, so what
 * is shown next is up to whoever opened the card.
 */
import type { ReactNode } from "react";
import { asset } from "@/assets";
import { LayerTitle, useLayer } from "@/core/navigator_hooks";
import type { ChatSessionStatusInterviewDetailsModel } from "@/model/chat/chat_session_model";
import { quote } from "@/shared/sentence";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { VelmoraUtils } from "@/texts/velmora_utils";

/** A card of invitation over the chat; closes with true when the user wants to see more. */
function Invitation({ children }: { children: ReactNode }) {
  // The layer that the card itself stands in, so it has to be drawn inside an opened one.
  const layer = useLayer();
  return (
    <div
      className="relative flex min-h-361 w-283 flex-col items-center rounded-16 bg-[#FFF0ED] bg-[length:100%] bg-bottom bg-no-repeat px-32 pt-36 pb-96 text-center"
      style={{ backgroundImage: `url("${asset("assets/chat/chat_interview_bg.png")}")` }}
    >
      <img src={asset("assets/chat/chat_interview_logo.svg")} alt="" className="size-56" />
      {children}
      <button
        type="button"
        className="absolute bottom-26 h-36 w-160 rounded-18 bg-white text-14 font-medium text-brand"
        onClick={() => layer.close(true)}
      >
        立即查看
      </button>
    </div>
  );
}

interface AlertProps {
  interview: ChatSessionStatusInterviewDetailsModel;
  /** What is different since they had agreed. */
  changes?: string | null;
}

/**
 * With changes the card names them under another title and leaves out the recruiter and the
 * salary. Null, undefined or an empty text gives the plain invitation.
 */
export function ChatInterviewAlert({ interview, changes }: AlertProps) {
  const { corporationName, outName, postName, interviewTime, lowestMoney, maximumMoney } = interview;
  // The amounts are made numbers first, where null becomes 0. The interview itself is passed where
  // jobCard passes type and settlementUnit.
  const salary = VelmoraUtils.getExpSalaryString(Number(maximumMoney), Number(lowestMoney), null, interview);
  return (
    <Invitation>
      <p className="mt-10 w-full text-12 font-light wrap-anywhere text-ink-soft">{corporationName}</p>
      <img src={asset("assets/chat/chat_interview_diamond.svg")} alt="" className="mt-8 h-9" />
      <LayerTitle className="mt-8 text-22 font-bold">{changes ? "面试变更，请确认" : "线下面试邀请函"}</LayerTitle>
      {changes && <p className="mt-4 w-full text-13 text-brand wrap-anywhere">{changes}</p>}
      <dl className="mt-12 grid w-full grid-cols-[auto_1fr] gap-y-4 text-left text-13">
        {!changes && (
          <Line label="BOSS: ">
            {outName} {salary}
          </Line>
        )}
        <Line label="职位: ">{postName}</Line>
        <Line label="时间：">{DateTimeUtils.getYYYYMMDDHHmm(interviewTime)}</Line>
      </dl>
    </Invitation>
  );
}

/**
 * A fragment, so that label and value are each a cell of the grid's two columns. whitespace-pre
 * keeps the space that ends a label such as "BOSS: ".
 */
const Line = ({ label, children }: { label: string; children: ReactNode }) => (
  <>
    <dt className="whitespace-pre">{label}</dt>
    <dd className="truncate text-ink-faint">{children}</dd>
  </>
);

/**
 * Chinese may break between almost any two characters. break-keep prevents that, so the title
 * breaks at the wbr behind the comma, and wrap-anywhere still splits a name that is too long for a
 * line.
 */
export const ChatOfferAlert = ({ company, name }: { company: string; name: string }) => (
  <Invitation>
    <p className="mt-20 w-full truncate text-14 text-brand">{company}</p>
    <LayerTitle className="mt-14 text-20 leading-30 font-bold text-balance break-keep wrap-anywhere">
      {quote(name, 12)}发来邀约，
      <wbr />
      待接受
    </LayerTitle>
  </Invitation>
);
