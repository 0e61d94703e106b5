/*
 * Shows the offer letter of a chat and lets both sides act on it. The controller loads the letter
 * into `offer`; the white card waits for it through LoadedView, while the footer reads the same
 * `offer` by itself and picks its buttons from the letter's status and the user's role. LetterText
 * and Buttons take the controller with useLogic rather than through props for its state, so a new
 * status after sending or answering reaches the stamp and the buttons alike.
 */
import { observer } from "mobx-react-lite";
import { asset } from "@/assets";
import { binding, useLogic } from "@/core/navigator_hooks";
import { TownTime } from "@/core/town_time";
import { quote } from "@/shared/sentence";
import { answerBy, whoIsMeant } from "@/widgets/interviews/interview_texts";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { SystemColor, SystemStateBar } from "@/widgets/system_state_bar";
import { VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraLongButton, whiteLook } from "@/widgets/velmora_long_button";
import { ChatOfferDetailController, type Letter, OfferStatus } from "./chat_offer_detail_controller";

/**
 * Strong red at the top, where the header has white text, and pale from 70% on, behind the lower
 * part of the card.
 */
const BACKGROUND = "linear-gradient(#F32E2E, #FF7979 45%, #FFE3DE 70%, #FFF3F0)";

export const ChatOfferDetailView = observer(() => {
  const { offer } = useLogic(ChatOfferDetailController);
  return (
    <SystemStateBar color={SystemColor.white}>
      <Page
        appBar={{ backColor: "white", bgColor: "transparent" }}
        background={BACKGROUND}
        className="flex flex-col"
        footer={<Buttons />}
      >
        <header className="relative mx-44 mt-24 h-127 shrink-0 text-white">
          <h1 className="pt-20 text-30 font-bold">录用通知</h1>
          <p className="mt-4 text-11 tracking-[0.3em] opacity-70">OFFER LETTER</p>
          <img
            src={asset("assets/chat/chat_offer_detail_logo.png")}
            alt=""
            className="absolute top-0 -right-22 h-137 w-136"
          />
        </header>
        <section className="mx-44 mb-30 flex shrink-0 grow flex-col rounded-12 bg-white px-24 pt-28 pb-24 shadow-[0_8px_24px_rgb(244_47_47/0.12)]">
          <LoadedView of={offer}>{(letter) => <LetterText letter={letter} />}</LoadedView>
        </section>
      </Page>
    </SystemStateBar>
  );
});

/**
 * Rendered by LoadedView with the loaded letter, so it needs no check for the letter itself. The
 * sentence on the time to answer depends on `hasEnd` and is worked out from the letter's date; the
 * link to the post is for the job seeker alone. A letter that has not been sent has the status
 * null and gets no stamp, and `ml-auto` then still keeps the company and date on the right.
 */
const LetterText = observer(({ letter }: { letter: Letter }) => {
  const { chat, hasEnd, toPost } = useLogic(ChatOfferDetailController);
  return (
    <>
      <div className="grow">
        <div className="flex flex-col items-center gap-8 text-center">
          {VelmoraImage.companyLogo(letter.logo, { width: 48, height: 48, radius: 8 })}
          <p className="font-bold">{letter.company}</p>
        </div>
        <p className="mt-20">
          尊敬的 <span className="text-brand">{letter.to}</span>
        </p>
        <p className="mt-10 indent-[2em] leading-[1.5]">
          您好！经沟通，您符合<span className="text-brand">{quote(letter.post ?? "")}</span>{" "}
          一职的要求，现准备邀请您加入我们，具体细节我们保持沟通。预祝您工作愉快！
        </p>
        {hasEnd && <p className="mt-10 indent-[2em] leading-[1.5]">{answerBy(letter.date)}。</p>}
        {chat.isJobSeeker && (
          <button
            type="button"
            className="relative mt-10 ml-[2em] text-brand before:absolute before:-inset-10"
            onClick={toPost}
          >
            查看职位详情
          </button>
        )}
      </div>
      <footer className="flex h-85 shrink-0 items-center justify-between gap-8">
        {letter.status !== null && <Stamp status={letter.status} />}
        <p className="ml-auto text-right text-12 leading-20">
          {letter.fullCompany}
          <br />
          {new TownTime(letter.date).format("YYYY.MM.DD")}
        </p>
      </footer>
    </>
  );
});

/**
 * The Record type asks for an entry for every OfferStatus, so a new status does not compile until
 * it has a stamp. The second value is the text colour, which the ring and its inner outline take
 * over through `current`.
 */
const stamps: Record<OfferStatus, [text: string, look: string]> = {
  [OfferStatus.PENDING]: ["已发送", "text-[#F5A623]"],
  [OfferStatus.ACCEPTED]: ["已接受", "text-brand"],
  [OfferStatus.REFUSED]: ["已拒绝", "text-ink-faint"],
  [OfferStatus.ENDED]: ["已失效", "text-ink-faint"],
};

const Stamp = ({ status }: { status: OfferStatus }) => {
  const [text, look] = stamps[status];
  return (
    <span
      className={`flex size-80 shrink-0 -rotate-18 items-center justify-center rounded-full border-2 border-current text-16 font-bold opacity-80 outline-1 -outline-offset-6 outline-current ${look}`}
    >
      {text}
    </span>
  );
};

/**
 * Footer of the page: sending, with the name of who gets the letter, or refusing and accepting, or
 * nothing. A job seeker with a PENDING letter sees both answers; once it is ACCEPTED, `canAnswer`
 * is false and, without `canSend`, the footer goes away.
 */
const Buttons = observer(() => {
  const { chat, offer, canSend, sendOffer, sendOfferAgree, sendOfferResuse } = useLogic(ChatOfferDetailController);
  // Undefined means that no letter is loaded, null that the loaded one has not been sent. The
  // button's title tests for null exactly: null gives 立即发送, while ENDED gives 重新发送.
  const status = offer.value?.status;
  const { who } = chat.sessionStatusModel;
  // Both parts are needed: the recruiter sees the same PENDING letter but must not get the buttons
  // that answer it.
  const canAnswer = status === OfferStatus.PENDING && chat.isJobSeeker;
  // Asks for a loaded letter first, so that the footer keeps its row of height 92 while loading
  // and gives it up only when it is known that there is nothing to do.
  if (offer.value && !canSend && !canAnswer) return null;
  return (
    <>
      {canSend && who && (
        <p className="px-44 pb-12 text-center text-12 text-ink-soft">
          发送给{whoIsMeant(chat.argModel.targetName, who)}
        </p>
      )}
      <div className="flex h-92 gap-14 px-44 pt-12">
        {canSend && <VelmoraLongButton title={status === null ? "立即发送" : "重新发送"} onPressed={sendOffer.run} />}
        {canAnswer && (
          <>
            <VelmoraLongButton title="拒绝" {...whiteLook} className="flex-1" onPressed={sendOfferResuse} />
            <VelmoraLongButton title="接受" className="flex-1" onPressed={sendOfferAgree} />
          </>
        )}
      </div>
    </>
  );
});

/**
 * Pairs the page with the controller that the page, the letter's text and the footer each ask for.
 */
export const ChatOfferDetailBinding = binding(ChatOfferDetailView, ChatOfferDetailController);
