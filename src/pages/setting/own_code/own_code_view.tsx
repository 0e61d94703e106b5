/*
 * Shows the page where the texted code is typed in, and builds three bindings from it. The logic
 * class is a parameter, so one view serves each kind of confirmation. The field's submit and the
 * button run the same confirm task.
 */
import { observer } from "mobx-react-lite";
import type { LogicClass } from "@/core/layer";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { Page } from "@/widgets/page";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { verifyCodeField } from "@/widgets/velmora_text_field";
import { VerifyCodeSendButton } from "@/widgets/verify_code_send_button";
import { bindingWx, removeAccount, unBindingWx } from "./confirmations";
import { type OwnCode, ownCode } from "./own_code_logic";

const ownCodePage = (type: LogicClass<OwnCode>) =>
  observer(() => {
    const logic = useLogic(type);
    // send is handed on without its owner, which works because the logic is made with autoBind.
    // sentAt is also the send button's key, so a newly sent code mounts a fresh button.
    const { title, phoneText, sentAt, send, confirm } = logic;
    return (
      <Page title={title} className="px-24">
        <h2 className="mt-24 text-20 font-bold">输入短信验证码</h2>
        <p className="mt-8 min-h-18 text-12 text-ink-faint" role="status">
          {sentAt && `已向您的手机${phoneText}发送短信验证码`}
        </p>
        <div className="mt-24 mb-40 flex h-52 items-center gap-8 border-b border-line">
          {verifyCodeField({
            value: logic.code,
            onChange: setter(logic, "code"),
            onSubmitted: confirm.run,
            autofocus: true,
          })}
          <VerifyCodeSendButton key={sentAt} sentAt={sentAt} onTap={send} />
        </div>
        <VelmoraLongButton title="确定" onPressed={confirm.run} />
      </Page>
    );
  });

/**
 * ownCode returns a new class at each call, so its one result must go to both page and binding.
 */
const page = (logic: LogicClass<OwnCode>) => binding(ownCodePage(logic), logic);

export const BindingWxBinding = page(ownCode(bindingWx));
export const UnBindingWxBinding = page(ownCode(unBindingWx));
export const RemoveAccountVerifyBinding = page(ownCode(removeAccount));
