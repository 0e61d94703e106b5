/*
 * Page with a single text box for a phrase. Typing writes straight into the controller, and the
 * button in the bar and submitting the box both run the same saving task.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { Page } from "@/widgets/page";
import { TextBox } from "@/widgets/text_box";
import { BarButton } from "@/widgets/velmora_app_bar";
import { ChatAddUsualMsgController } from "./chat_add_usualmsg_controller";

export const ChatAddUsualMsgView = observer(() => {
  // The controller is kept whole because the setter has to write to its `text`; the `text` taken
  // out below is only the value for this render.
  const logic = useLogic(ChatAddUsualMsgController);
  const { maxLength, text, finishEidtUsualMsg } = logic;
  return (
    <Page title="新建常用语" appBar={{ actions: <BarButton title="完成" onTap={finishEidtUsualMsg.run} /> }}>
      <div className="px-24 pt-30">
        <TextBox
          value={text}
          onChange={setter(logic, "text")}
          onSubmitted={finishEidtUsualMsg.run}
          maxLength={maxLength}
          autoFocus
          placeholder="输入您的常用语回复，请不要填写 QQ、微信等联系方式或广告信息，否则系统将封禁您的账号"
          aria-label="常用语"
          className="h-200 rounded-10"
        />
      </div>
    </Page>
  );
});

/**
 * Built with `binding` from the navigator hooks, while the separate binding module uses the one
 * from the layer core.
 */
export const ChatAddUsualMsgBinding = binding(ChatAddUsualMsgView, ChatAddUsualMsgController);
