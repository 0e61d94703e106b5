/*
 * Puts the rows, form fields, progress displays and notes of this folder on one page, with made-up
 * data, to be looked at and tried out. The sample data stands outside the component, while three
 * pieces of state inside it drive the controls. Some samples share a state on purpose of showing
 * both of their looks, so using one control also changes others further up or down the page. Most
 * taps answer with a toast, and two rows open a dialog through navigator.
 */
import { useState } from "react";
import { navigator } from "@/core/navigator";
import { ChatResumeModel } from "@/model/chat/chat_session_model";
import { CompanyModel } from "@/model/company_model";
import { AuthenticationTipsDialog, SampleLicenseDialog } from "./dialogs/notice_dialogs";
import { FoldedText } from "./folded_text";
import { FormView } from "./form_view";
import { Heading, PartHeading } from "./heading";
import { FieldRow, InfoRow, InfoText } from "./info_row";
import { ChooseListItem, CompanyListWidget, NormalListItemWidget } from "./list_items";
import { Marquee } from "./marquee";
import { CompanyMapMark } from "./places/place_preview";
import { ProcessView } from "./process_view";
import { ResumeFile } from "./resume_file";
import { ResumeTags } from "./resume_parts";
import { Arrow, Row } from "./row";
import { DashedLine, StepWidget } from "./step_widget";
import { SwitchRow } from "./switch_row";
import { ActionsSave } from "./velmora_app_bar";
import { SwitchButton } from "./velmora_choice";
import { VelmoraSwitch } from "./velmora_switch";
import { VelmoraToast } from "./velmora_toast";

export const title = "行、进度与提示";

/**
 * Made once for the module, like file and STEPS below, so a render after a switch or a typed
 * letter hands the samples the same objects again.
 */
const company = new CompanyModel({ name: "汐岚科技（廊坊）有限公司", financeStage: 2, scale: 3 });
/**
 * ResumeFile looks for "pdf" in the url and not in the file name, so it is "1.pdf" that picks the
 * pdf icon here.
 */
const file = new ChatResumeModel({ fileName: "医疗器械销售-6年经验.pdf", url: "1.pdf" });

/**
 * The title in the callback is the step's own and hides the exported one above. All four steps
 * carry the same date line.
 */
const STEPS = ["投递简历", "邀请面试", "接受面试", "面试结果"].map((title) => ({
  title,
  content: <p className="text-12 text-ink-faint">2026年3月8日 14:00</p>,
}));

export default () => {
  // Belongs to the 全职/兼职 switch alone; no other sample reads it.
  const [index, setIndex] = useState(0);
  // Read by ProcessView, SwitchRow and the 消息提醒 row with its VelmoraSwitch. Turning on either
  // switch turns on both, sets isSecond and takes isMissing off that row.
  const [isOn, setOn] = useState(false);
  // Shared by the 岗位名称 and 我的公司 fields: what is typed into one appears in the other. While it is
  // empty, the first is given isMissing.
  const [name, setName] = useState("");
  // FormView stands here twice, once to be typed into and once with onTap in place of onChange.
  // ResumeFile returns a fragment, so the flex line around it has to supply the layout and the
  // gap; without onTap its name is plain text and no button.
  return (
    <div>
      <div className="flex justify-end">
        <ActionsSave onTap={() => VelmoraToast.show("保存")} />
      </div>
      <Heading title="页面的标题" note="标题栏没有标题时，页面由此开始" />
      <ProcessView titles={["填写基本信息", "选择职位要求"]} isSecond={isOn} />
      <FormView title="岗位名称" isMissing={!name} hint="招聘岗位名称" value={name} onChange={setName} />
      <FormView title="经验要求" hint="填写经验要求" value="" onTap={() => VelmoraToast.show("经验要求")} />
      <ChooseListItem title="期望职位" subtitle="前端工程师" onTap={() => VelmoraToast.show("选择职位")} />
      <ChooseListItem title="工作类型">
        <SwitchButton label="工作类型" leftTitle="全职" rightTitle="兼职" selectedIndex={index} onChanged={setIndex} />
      </ChooseListItem>
      <Row margin={16} onTap={() => VelmoraToast.notice("提示", "从顶部出现的提示")}>
        <span className="flex-1">自由的一行</span>
        <Arrow />
      </Row>
      <FoldedText text="负责仓储调度系统的需求分析、方案设计与落地实施；协调开发、测试与现场团队，按期完成三个园区的切换；建立培训体系，累计培训叉车司机与仓管员两百余人；出入库效率提升三成。" />
      <SwitchRow title="活跃度" subtitle="开启后，对方看不到" isOn={isOn} onSwitch={() => setOn(!isOn)} />
      <NormalListItemWidget
        title="消息提醒"
        isMissing={!isOn}
        note="不用点整行，里面的开关自己响应"
        horizontalMargin={0}
        rightWidget={<VelmoraSwitch aria-label="消息提醒" value={isOn} onChanged={setOn} />}
      />
      <NormalListItemWidget
        title="实名认证说明"
        horizontalMargin={0}
        onTap={() => navigator.openDialog(<AuthenticationTipsDialog onOk={() => VelmoraToast.show("知道了")} />)}
      />
      <NormalListItemWidget
        title="营业执照示例"
        horizontalMargin={0}
        rightWidget={<span className="text-12 text-ink-faint">查看</span>}
        onTap={() => navigator.openDialog(<SampleLicenseDialog />)}
      />
      <div className="-mx-24">
        <InfoRow title="微信号" onTap={() => VelmoraToast.show("修改微信号")}>
          <InfoText text={null} missing="未绑定" />
        </InfoRow>
        <FieldRow title="我的公司" hint="请输入公司名称" value={name} onChange={setName} />
      </div>
      <CompanyListWidget company={company} onTap={() => VelmoraToast.show("打开公司")} />
      <div className="py-16">
        <PartHeading>页面一部分的标题</PartHeading>
        <ResumeTags of="驾照,客户维护,方案讲解" />
        <p className="mt-12 flex gap-12">
          <ResumeFile file={file} />
        </p>
      </div>
      <div className="my-12 flex h-30 items-center bg-[#FFFFEF] text-12 text-ink-soft">
        <Marquee>目前平台仅支持开具电子发票，电子发票与纸质发票具有同等效力，请在申请前核对抬头与税号</Marquee>
      </div>
      <StepWidget steps={STEPS} currentIndex={1} />
      <div className="flex h-80 items-center gap-16 rounded-8 bg-ground p-12">
        <CompanyMapMark title="汐岚科技（杭州）有限公司" />
        <DashedLine color="#CCCCCC" dashHeight={10} dashSpace={8} />
        <span className="text-12 text-ink-faint">虚线分开两列</span>
      </div>
    </div>
  );
};
