/*
 * Two bottom sheets about the result of an interview: one shows a result, the other lets a
 * recruiter choose and send one. The first answers its opener, who learns by the value true that
 * the details are wanted. The second gives no value back; it turns from the choice into a
 * confirmation within the same sheet. Both take their picture and words from the same looks, keyed
 * by the result.
 */
import { Radio } from "@base-ui/react/radio";
import { RadioGroup } from "@base-ui/react/radio-group";
import { CircleCheck } from "lucide-react";
import { observer } from "mobx-react-lite";
import { useState } from "react";
import { navigator } from "@/core/navigator";
import { useLayer, useLogic } from "@/core/navigator_hooks";
import { Task } from "@/core/task";
import { ChatInterviewResultType as Result } from "@/shared/codes";
import { ResultPicture, resultLooks } from "@/widgets/interviews/interview_result";
import { whoIsMeant } from "@/widgets/interviews/interview_texts";
import { TitledSheet } from "@/widgets/sheets/titled_sheet";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { ChatSendController } from "../chat_send_controller";

/**
 * Shared by both sheets and by both states of the sending one, so the sheet does not jump when the
 * confirmation replaces the choice.
 */
const HEIGHT = 277;

/** What came of an interview; closes with true when the user wants to see all of it. */
export const showInterviewResult = (result: number) =>
  navigator.openSheet<boolean>(<ChatInterviewResultView result={result in resultLooks ? result : Result.passing} />);

/**
 * Looks up `resultLooks[result]` without a check. That holds because showInterviewResult puts
 * `Result.passing` in place of a number that has no entry there.
 */
function ChatInterviewResultView({ result }: { result: Result }) {
  const layer = useLayer();
  return (
    <TitledSheet
      title="面试结果"
      isLeft
      height={HEIGHT}
      footer={<VelmoraLongButton title="查看面试详情" onPressed={() => layer.close(true)} />}
      className="flex flex-col items-center justify-center gap-10 text-16"
    >
      <ResultPicture result={result} />
      {resultLooks[result].text}
    </TitledSheet>
  );
}

/** The recruiter tells the job seeker what came of the interview: one of these. */
export const showSendInterviewResult = (results: readonly Result[]) =>
  navigator.openSheet<never>(<ChatInterviewBottomSendResultView results={results} />);

/**
 * Once `isSent` is true, the title, the note, the button and the choice all go, so a result cannot
 * be sent twice from one sheet.
 */
const ChatInterviewBottomSendResultView = observer(({ results }: { results: readonly Result[] }) => {
  const { argModel, sessionStatusModel, sendInterviewSendResult } = useLogic(ChatSendController);
  const [chosen, setChosen] = useState(Result.unpass);
  const [isSent, setSent] = useState(false);
  // Kept in state so that the same Task lives through all renders. Its function is made at the
  // first render and would see `chosen` as it was then, unpass, for good; that is why the choice
  // comes in as an argument of `run`.
  const [send] = useState(
    () =>
      new Task(async (_, result: Result) => {
        await sendInterviewSendResult(result);
        // Comes after the await: if sending throws, the sheet stays on the choice and the user can
        // try again.
        setSent(true);
      }),
  );
  return (
    <TitledSheet
      title={isSent ? "" : "发送面试结果"}
      note={isSent ? undefined : `发送给${whoIsMeant(argModel.targetName, sessionStatusModel.who)}`}
      isLeft
      height={HEIGHT}
      footer={!isSent && <VelmoraLongButton title="发送" onPressed={() => send.run(chosen)} />}
      className="flex"
    >
      {isSent ? (
        <div className="flex flex-1 flex-col items-center justify-center gap-14 text-16" role="status">
          <CircleCheck className="size-60 text-brand" strokeWidth={1.2} />
          面试结果发送成功！
        </div>
      ) : (
        <RadioGroup
          aria-label="面试结果"
          value={chosen}
          onValueChange={setChosen}
          className="flex flex-1 items-center justify-around"
        >
          {results.map((result) => (
            <Radio.Root
              key={result}
              value={result}
              className="flex cursor-pointer flex-col items-center gap-10 text-13 text-ink-faint data-checked:text-ink"
            >
              <ResultPicture result={result} isChosen={result === chosen} />
              {resultLooks[result].text}
            </Radio.Root>
          ))}
        </RadioGroup>
      )}
    </TitledSheet>
  );
});
