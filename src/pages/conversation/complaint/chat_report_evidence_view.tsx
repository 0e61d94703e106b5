/*
 * Draws the form for a complaint's evidence: the chosen reason, a required description, a few
 * pictures, and a footer with the submit button and the terms. The fields write straight into the
 * logic through setters. The footer looks the logic up by itself, so its button submits what the
 * fields have stored without being handed anything.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { withoutEmoji } from "@/texts/text_utils";
import { Page } from "@/widgets/page";
import { ImageMultiWidget } from "@/widgets/photos/image_multi_widget";
import { TextBox } from "@/widgets/text_box";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { AgreementLink } from "@/widgets/web_link";
import { ChatReportEvidenceLogic } from "./chat_report_evidence_logic";

const LONGEST = 500;
/**
 * One number sets both the picker's limit and the hint beside the heading, so the two can't
 * disagree.
 */
const MOST_PHOTOS = 6;

/**
 * The text box is controlled: typing changes logic.description, observer has seen it read here,
 * and the page is drawn again with the stored text.
 */
export const ChatReportEvidencePage = observer(() => {
  const logic = useLogic(ChatReportEvidenceLogic);
  return (
    <Page title="补充举报证据" isGrey footer={<Footer />}>
      <div className="px-12 pt-8 pb-20">
        <section className="rounded-16 bg-white p-16">
          <Title>举报原因</Title>
          <p className="mt-12 mb-20 border-b-[0.5px] border-line pb-12 text-14">{logic.page.args.label}</p>
          <Title>
            补充说明<span className="text-brand">*</span>
          </Title>
          <TextBox
            aria-label="补充说明"
            placeholder="请完整描述事件过程及损失情况，并提供对应证据，以便更快为你核实处理"
            className="mt-12 h-180"
            maxLength={LONGEST}
            filter={withoutEmoji}
            value={logic.description}
            onChange={setter(logic, "description")}
          />
        </section>
        <section className="px-4 py-16">
          <div className="mb-12 flex items-center justify-between">
            <Title>提交凭证</Title>
            <span className="text-11 text-ink-faint">仅限{MOST_PHOTOS}张照片</span>
          </div>
          <ImageMultiWidget maxCount={MOST_PHOTOS} onChanged={setter(logic, "imgUrls")} />
        </section>
      </div>
    </Page>
  );
});

const Title = ({ children }: { children: ReactNode }) => <h2 className="text-15 font-medium">{children}</h2>;

/**
 * observer memoizes the footer, and it takes no props, so a redraw of the form while somebody
 * types passes it by.
 */
const Footer = observer(() => {
  const { submit } = useLogic(ChatReportEvidenceLogic);
  return (
    <div className="px-24 pt-12 pb-16">
      <VelmoraLongButton title="提交反馈" onPressed={submit.run} />
      <div className="mt-12 text-11 leading-18 text-ink-faint">
        点击提交即表示您愿意遵守<AgreementLink index={0}>《用户协议》</AgreementLink>及
        <AgreementLink index={1}>《隐私政策》</AgreementLink>规定：
        <p>1.授权平台对您提交的材料及相关信息记录进行核实；</p>
        <p>2.您将对举报的真实性负责，虚假举报需承担法律责任；</p>
        <p>3.如有必要，工作人员可能会向您致电沟通取证。</p>
      </div>
    </div>
  );
});

export const ChatReportEvidenceBinding = binding(ChatReportEvidencePage, ChatReportEvidenceLogic);
