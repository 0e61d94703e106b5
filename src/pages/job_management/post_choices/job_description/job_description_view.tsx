/*
 * Shows the form for a post's description, with the text, its limit and both handlers taken from
 * the logic.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { Heading } from "@/widgets/heading";
import { Page } from "@/widgets/page";
import { TextBox } from "@/widgets/text_box";
import { ActionsSave } from "@/widgets/velmora_app_bar";
import { JobDescriptionLogic } from "./job_description_logic";

const WARNING =
  "请勿填写QQ、微信、电话等联系方式及特殊符号、性别歧视词、违反劳动法相关内容，否则有可能会导致您的账号被封禁。";

export const JobDescriptionPage = observer(() => {
  const { description, maxLength, setDescription, save } = useLogic(JobDescriptionLogic);
  // The box is controlled: typing goes to setDescription and comes back as value. It grows with
  // the page, but min-h-140 keeps several lines visible when the keyboard takes the room.
  return (
    <Page appBar={{ actions: <ActionsSave onTap={save} /> }} className="flex flex-col px-24 pb-24">
      <Heading title="职位描述" note={WARNING} />
      <TextBox
        autoFocus
        className="mt-16 min-h-140 flex-1"
        placeholder="请输入职位描述"
        aria-label="职位描述"
        maxLength={maxLength}
        value={description}
        onChange={setDescription}
      />
    </Page>
  );
});

export const JobDescriptionBinding = binding(JobDescriptionPage, JobDescriptionLogic);
