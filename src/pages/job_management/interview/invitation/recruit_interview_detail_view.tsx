/*
 * Draws the invitation form from the controller's state and hands each tap back to it. Title,
 * post, contact, packet, address, date and time are read while rendering, and the rows start the
 * controller's tasks. No input is kept here, so whatever a chooser or a server reply changes
 * appears through the observer.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import {
  InterviewFrame,
  InterviewSection,
  RecruitInterViewCardItemView as Item,
  SignInPacketItem,
} from "@/widgets/interviews/interview_frame";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { RecruitInterViewDateView } from "./recruit_interview_date_view";
import { RecruitInterviewDetailController } from "./recruit_interview_detail_controller";

/**
 * The objects taken from the controller are replaced as a whole when something is chosen, so they
 * must be read anew in each render and not be kept outside it. The packet row comes and goes with
 * the post's packet.
 */
export const RecruitInterviewDetailView = observer(() => {
  const logic = useLogic(RecruitInterviewDetailController);
  const { post, contact, address } = logic;
  return (
    <InterviewFrame
      title={logic.title}
      footer={<VelmoraLongButton title="发送面试邀请" onPressed={logic.sendInterviewInvite.run} />}
    >
      <InterviewSection title="面试信息">
        <Item title="职位" content={post.title} onTap={logic.choosePosition.run} />
        <Item
          title="联系人"
          content={`${contact.name ?? ""} ${contact.phone ?? ""}`}
          onTap={logic.chooseContactView.run}
        />
        {logic.hasPacket && <SignInPacketItem amount={post.packetMoney ?? 0} />}
        <Item
          title="地址"
          content={(address.mapDetails ?? "") + (address.details ?? "")}
          showBottomLine={false}
          onTap={logic.chooseInterViewAddress.run}
        />
      </InterviewSection>
      <InterviewSection title="面试日期">
        <RecruitInterViewDateView date={logic.date} onSelect={logic.chooseDate} />
        <div className="mt-6 border-t border-ground">
          <Item title="时间" value={logic.time} showBottomLine={false} onTap={logic.chooseInterviewDateTime.run} />
        </div>
      </InterviewSection>
    </InterviewFrame>
  );
});

/**
 * Uses the `binding` of the navigator hooks, the module that also supplies useLogic.
 */
export const RecruitInterviewDetailBinding = binding(RecruitInterviewDetailView, RecruitInterviewDetailController);
