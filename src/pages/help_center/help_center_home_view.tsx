/*
 * Shows the help centre with a greeting, a tab of questions for each kind and the ways to reach
 * the service. HelpCenterHomeLogic holds the kinds, the lists and the chosen index. At first there
 * is only one list, drawn by NoTypes; its first good reply brings questions and kinds together,
 * and then the tabs take over with that same list in front. A tap on a question goes through
 * openQuestion to the detail page.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { asset } from "@/assets";
import { navigator } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { PagedList } from "@/core/paged_list";
import type { HelpCenterModelContents } from "@/model/help_center_model";
import { FailedList } from "@/widgets/no_data_widget";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { SystemColor, SystemStateBar } from "@/widgets/system_state_bar";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { VelmoraAppBar } from "@/widgets/velmora_app_bar";
import { VelmoraImage } from "@/widgets/velmora_image";
import { HelpCenterHomeLogic } from "./help_center_home_logic";
import { ServiceCode } from "./service_code";

export const HelpCenterHomePage = observer(() => {
  // The lists stand in the order of the kinds: five kinds give the first list and four new ones,
  // and the list at index 3 belongs to types[3]. As they don't move, the index will do as their
  // key.
  const logic = useLogic(HelpCenterHomeLogic);
  // The index has to follow the tab that is seen, because openQuestion takes the name of the kind
  // from types[currentIndex].
  const choose = (index: number) => {
    logic.currentIndex = index;
  };
  return (
    <SystemStateBar color={SystemColor.white}>
      <Page appBar={null} isGrey scrolls={false} footer={<Contacts />}>
        <Greeting />
        {logic.types.length > 0 ? (
          <Tabs index={logic.currentIndex} onChanged={choose}>
            <TabRow
              titles={logic.types.map(({ name }) => name)}
              hasBar
              className="mx-12 rounded-t-12 bg-white *:text-ink-soft"
            />
            <TabPages swipes>
              {logic.questions.map((questions, at) => (
                <Questions key={at} questions={questions} />
              ))}
            </TabPages>
          </Tabs>
        ) : (
          <NoTypes questions={logic.questions[0]!} />
        )}
      </Page>
    </SystemStateBar>
  );
});

/**
 * The list itself is handed down, not its rows, so that each observer reads the state it needs and
 * redraws when that changes.
 */
interface QuestionsProps {
  questions: PagedList<HelpCenterModelContents>;
}

/** The card before its tabs are known, and when there are none. */
const NoTypes = observer(({ questions }: QuestionsProps) =>
  questions.state === "failed" ? (
    <FailedList message={questions.message} onRetry={questions.refresh} />
  ) : (
    <>
      <p className="relative mx-12 flex h-44 shrink-0 items-center justify-center rounded-t-12 bg-white pt-12 text-ink-soft">
        {questions.state !== "loading" && "暂无数据"}
      </p>
      <Questions questions={questions} emptyWidget={null} />
    </>
  ),
);

/**
 * NoTypes passes null as emptyWidget because it writes 暂无数据 itself; the tabs leave it out. The
 * lower edge of the white card is drawn by one of two parts: the strip in the header while the
 * list is not ready, the last row once it is. With four rows, the one at index 3 gets the round
 * corners.
 */
const Questions = observer(({ questions, emptyWidget }: QuestionsProps & { emptyWidget?: ReactNode }) => {
  const logic = useLogic(HelpCenterHomeLogic);
  return (
    <PagedListView
      list={questions}
      header={questions.state !== "ready" && <div className="h-12 rounded-b-12 bg-white" />}
      emptyWidget={emptyWidget}
      className="px-12"
    >
      {(entry, row) => (
        <button
          type="button"
          className={`block w-full bg-white px-16 py-14 text-left text-14 presses-row ${row === questions.rows.length - 1 ? "rounded-b-12 pb-22" : ""}`}
          onClick={() => logic.openQuestion(entry)}
        >
          {entry.question || "暂无数据"}
        </button>
      )}
    </PagedListView>
  );
});

/**
 * The picture is taken out of the flow and takes no room; the text is relative so that it lies
 * above it. The picture's height adds the inset of the safe area, so it also reaches behind the
 * status bar. Its alt is empty, as it is only decoration.
 */
const Greeting = () => (
  <div className="shrink-0 text-white">
    <img
      src={asset("assets/images/help_center_bg.png")}
      alt=""
      className="absolute inset-x-0 top-0 h-[calc(230*var(--spacing)+env(safe-area-inset-top,0px))] w-full object-cover"
    />
    <VelmoraAppBar barTitle="帮助与客服" titleColor="white" backColor="white" bgColor="transparent" />
    <div className="relative h-142 px-24 pt-26">
      <p className="text-26 font-semibold">您好</p>
      <p className="mt-4 text-16">小选为您服务！</p>
    </div>
  </div>
);

/** What the operator has of these. */
const Contacts = observer(() => {
  // An empty phone hides its button, while a missing one in the model is replaced by the
  // configured number, so the two are not the same. callService can be taken out of the logic
  // because the logic binds it.
  const { phone, model, callService } = useLogic(HelpCenterHomeLogic);
  // Comes with the model of the last reply, whichever tab asked for it. The line between the
  // buttons is drawn only if there are both.
  const { wechatQrCode } = model;
  const button = "flex flex-1 flex-col items-center gap-4 py-10 text-12 presses-row";
  return (
    <div className="flex items-center bg-white">
      {phone && (
        <button type="button" className={button} onClick={callService}>
          <VelmoraImage source="assets/images/help_center_telephone.svg" width={24} height={24} />
          客服电话
        </button>
      )}
      {phone && wechatQrCode && <div className="h-24 w-[0.5px] bg-[#979797]/40" />}
      {wechatQrCode && (
        <button
          type="button"
          className={button}
          onClick={() => navigator.openDialog(<ServiceCode url={wechatQrCode} />)}
        >
          <VelmoraImage source="assets/images/help_center_microphone.svg" width={24} height={24} />
          企业客服
        </button>
      )}
    </div>
  );
});

export const HelpCenterHomeBinding = binding(HelpCenterHomePage, HelpCenterHomeLogic);
