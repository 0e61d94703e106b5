/*
 * Lets the recruiter write the company's introduction in one text box that fills the rest of the
 * page. Each change is written straight into the logic's draft, and both the bar button and
 * submitting from the keyboard run the same save task, so the check for an empty text holds for
 * either way.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { Heading } from "@/widgets/heading";
import { Page } from "@/widgets/page";
import { TextBox } from "@/widgets/text_box";
import { BarButton } from "@/widgets/velmora_app_bar";
import { JMEditCompanyIntroController } from "./company_intro_logic";

export const JMEditCompanyIntroView = observer(() => {
  // Kept whole, not taken apart, because the setter needs the object whose introduction it writes.
  const logic = useLogic(JMEditCompanyIntroController);
  return (
    <Page appBar={{ actions: <BarButton title="保存" onTap={logic.save.run} /> }} className="flex flex-col px-24 pb-24">
      <Heading title="编辑公司简介" note="可以简单介绍一下公司发展状况、服务领域、主要产品等信息" />
      <TextBox
        className="mt-20 min-h-140 flex-1"
        aria-label="公司简介"
        placeholder="请说些什么…"
        maxLength={1000}
        value={logic.introduction}
        onChange={setter(logic, "introduction")}
        onSubmitted={logic.save.run}
      />
    </Page>
  );
});

export const JMEditCompanyIntroBinding = binding(JMEditCompanyIntroView, JMEditCompanyIntroController);
