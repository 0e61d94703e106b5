/*
 * Shows the questions and answers about red envelopes in a sheet that fills 80 percent of the
 * visible height. The header and footer keep their size while the text between them scrolls. The
 * footer offers a call to the service number of the current environment, if there is one, and a
 * button that closes the sheet.
 */
import { LayerTitle, useLayer } from "@/core/navigator_hooks";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { device } from "@/platform/device/device";
import { CloseButton } from "@/widgets/icon_button";
import { paidInto } from "@/widgets/interviews/interview_texts";
import { SheetPanel } from "@/widgets/sheets/base_bottom_widget";
import { percentSeen } from "@/widgets/unit";
import { VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";

/**
 * Pairs of question and answer, in the order shown; the page adds the numbers, so the first
 * becomes Q1. Each question is also the React key of its section and has to stay unique. The
 * answers with paidInto() are put together once, when this module loads, and not at each
 * rendering.
 */
const RULES = [
  ["什么是求职红包？", "求职红包是企业在招聘人才时给予的一种特殊福利。"],
  ["什么情况会展示求职红包岗位？", "企业在发布岗位时添加了岗位红包，且岗位在招情况下。"],
  [
    "求职红包怎样领取？会不会过期？",
    `求职红包不需要手动领取，在企业确认了您的面试签到行为后，红包将会${paidInto("自动转入您的微信零钱")}，请您注意查收，红包不存在过期说法。`,
  ],
  [
    "我将如何获得求职红包？",
    `在您投递了带有求职红包的岗位，企业对您发送了带有求职红包的面试邀请，您接受后在约定时间、规定范围内，点击【面试签到】，待企业面试结束确认后将${paidInto("自动转入您的微信零钱")}。面试签到在【我的】-【待面试】点击进入详情页，可查看右上角签到标志，点击签到即可。`,
  ],
  [
    "签到后企业迟迟没有对面试进行确认应该怎么办？",
    "如确定您的签到行为真实有效，平台将会在面试签到成功后的3~7天联系该企业，提醒该企业对您的签到行为进行核对确认，若到达面试签到成功后的第七个工作日，系统将自动确认您的签到行为；企业投诉您爽约的，以核实结果为准。",
  ],
];

/** What red envelopes are, and how one gets them. */
export function RedEnvelopeAboutSheet() {
  const layer = useLayer();
  // With an empty number the call button is left out and only the closing button remains.
  const { servicePhone } = EnvConfig.current;
  return (
    <SheetPanel height={percentSeen(80)} className="bg-linear-to-b from-[#FFE3CF] to-white to-70%">
      <header className="relative flex h-88 shrink-0 items-center gap-10 px-24">
        <VelmoraImage source="assets/images/red_packet.png" width={40} height={48} className="-rotate-12" />
        <LayerTitle className="text-22 font-semibold text-[#B0250C]">红包须知</LayerTitle>
        <CloseButton className="absolute top-10 right-13" />
      </header>
      <div className="mx-16 min-h-0 flex-1 scrolls-y rounded-t-12 border border-b-0 border-[#FCDFC4] bg-white px-16 py-16 text-13 leading-22">
        {RULES.map(([question, answer], index) => (
          <section key={question} className="mb-18">
            <h3>
              Q{index + 1}：{question}
            </h3>
            <p className="text-ink-faint">A:{answer}</p>
          </section>
        ))}
      </div>
      <footer className="shrink-0 bg-white px-24 pb-20 text-center text-14 shadow-[0_-1px_3px_rgb(0_0_0/.1)]">
        {servicePhone && (
          <button type="button" className="h-44" onClick={() => device.openOutside(`tel:${servicePhone}`)}>
            有其他问题请咨询： <span className="text-[#037AFF]">{servicePhone}</span>
          </button>
        )}
        <VelmoraLongButton title="我知道了" onPressed={() => layer.close()} />
      </footer>
    </SheetPanel>
  );
}
