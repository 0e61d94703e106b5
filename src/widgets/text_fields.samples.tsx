import { useState } from "react";
import { VelmoraSearchBar } from "./velmora_search_bar";
import { phoneField, verifyCodeField } from "./velmora_text_field";
import { VelmoraToast } from "./velmora_toast";
import { VerifyCodeSendButton } from "./verify_code_send_button";

export const title = "输入框";

export default () => {
  const [phone, setPhone] = useState("");
  const [code, setCode] = useState("");
  const [word, setWord] = useState("");
  return (
    <div className="flex flex-col gap-12">
      <div className="h-44 border-b border-line">
        {phoneField({ value: phone, onChange: setPhone, autofoucs: false })}
      </div>
      <div className="flex h-44 items-center border-b border-line">
        {verifyCodeField({ value: code, onChange: setCode })}
        <VerifyCodeSendButton
          onTap={async () => {
            await new Promise((resolve) => setTimeout(resolve, 600));
            if (phone.length !== 11) VelmoraToast.show("请输入正确手机号");
            return phone.length === 11;
          }}
        />
      </div>
      <VelmoraSearchBar hintText="搜索职位/公司" value={word} onChange={setWord} onSubmitted={VelmoraToast.show} />
      <VelmoraSearchBar hintText="搜索职位/公司" readOnly onTapSearch={() => VelmoraToast.show("打开搜索")} />
    </div>
  );
};
