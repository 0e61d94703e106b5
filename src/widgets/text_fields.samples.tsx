import { useState } from "react";
import { Loaded } from "@/core/loaded";
import { navigator } from "@/core/navigator";
import { binding } from "@/core/navigator_hooks";
import { pause } from "@/core/pause";
import { SearchResultModel } from "@/model/search_result_model";
import { PhoneCodeCard } from "./phone_code/phone_code_card";
import { PhoneCodeForm } from "./phone_code/phone_code_form";
import { QuotaNote } from "./quota_note";
import { SampleButtons } from "./sample_buttons";
import { SearchHistory } from "./search_history";
import { NamesFound, SearchHits } from "./search_hits";
import { SearchPage } from "./search_page";
import { TitledSheet } from "./sheets/titled_sheet";
import { TextBox, TextLine } from "./text_box";
import { VelmoraSearchBar } from "./velmora_search_bar";
import { phoneField, verifyCodeField } from "./velmora_text_field";
import { VelmoraToast } from "./velmora_toast";
import { VerifyCodeSendButton } from "./verify_code_send_button";

export const title = "输入框";

const JOBS = ["前端工程师", "后端工程师", "工程造价"];
const hitsOf = (word: string) =>
  JOBS.filter((job) => word && job.includes(word)).map((job) => SearchResultModel.from(job, word, job));
const quota = new Loaded(async () => ({ base: 3, leave: 2 }));

function PhoneCode() {
  const [form] = useState(() => new PhoneCodeForm("/kit"));
  return (
    <TitledSheet title="手机验证" className="py-12">
      <PhoneCodeCard form={form} onTapVerifyCode={async () => form.checkPhone()} onConfirm={() => form.check()} />
    </TitledSheet>
  );
}

const Search = binding(() => {
  const [word, setWord] = useState("");
  const hits = hitsOf(word);
  return (
    <SearchPage title="搜索职位" keyword={word} onChange={setWord} hits={hits} onTap={({ item }) => setWord(item)} />
  );
});

export default () => {
  const [phone, setPhone] = useState("");
  const [code, setCode] = useState("");
  const [word, setWord] = useState("");
  const [duty, setDuty] = useState("负责门店前厅服务，协助店长完成排班。");
  const [intro, setIntro] = useState("");
  const [role, setRole] = useState("店长");
  return (
    <div className="flex flex-col gap-12">
      <div className="h-44 border-b border-line">
        {phoneField({ value: phone, onChange: setPhone, autofoucs: false })}
      </div>
      <div className="flex h-44 items-center border-b border-line">
        {verifyCodeField({ value: code, onChange: setCode })}
        <VerifyCodeSendButton
          onTap={async () => {
            await pause(600);
            if (phone.length !== 11) VelmoraToast.show("请输入正确手机号");
            return phone.length === 11;
          }}
        />
      </div>
      <VelmoraSearchBar hintText="搜索职位/公司" value={word} onChange={setWord} onSubmitted={VelmoraToast.show} />
      <div>
        <SearchHits hits={hitsOf(word)} onTap={({ item }) => VelmoraToast.show(item)} />
      </div>
      <div>
        <NamesFound hits={hitsOf("工程师")} onTap={({ item }) => VelmoraToast.show(item)} />
      </div>
      <SearchHistory keywords={JOBS} onTap={setWord} onClear={() => VelmoraToast.show("清空历史搜索")} />
      <VelmoraSearchBar hintText="搜索职位/公司" readOnly onTapSearch={() => VelmoraToast.show("打开搜索")} />
      <TextBox aria-label="岗位描述" maxLength={500} value={duty} onChange={setDuty} />
      <TextBox
        isQuiet
        className="h-90"
        placeholder="只有一段，回车即提交"
        aria-label="公司简介"
        maxLength={30}
        value={intro}
        onChange={setIntro}
        onSubmitted={VelmoraToast.show}
      />
      <TextLine autoFocus={false} aria-label="项目角色" maxLength={12} value={role} onChange={setRole} />
      <div className="flex gap-8">
        <QuotaNote of={quota} onClose={() => VelmoraToast.show("关闭提示")} />
        <QuotaNote of={quota} />
      </div>
      <SampleButtons
        of={{ 手机验证: () => navigator.openSheet(<PhoneCode />), 搜索页: () => navigator.openPage(Search) }}
      />
    </div>
  );
};
