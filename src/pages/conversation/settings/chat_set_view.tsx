/*
 * Lays out the settings of one chat: the other person with the ways to the records, the switches,
 * the report, and deleting in the footer. All of it reads one ChatSetLogic, and the taps go
 * straight to its methods and tasks. What a job seeker sees differs from a recruiter's view: the
 * privacy status and the third switch are left out for the recruiter, and the line under the name
 * changes.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { binding, useLogic } from "@/core/navigator_hooks";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { Arrow, Row } from "@/widgets/row";
import { SwitchRow } from "@/widgets/switch_row";
import { VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { ChatSetLogic } from "./chat_set_logic";

export const ChatSetPage = observer(() => {
  const logic = useLogic(ChatSetLogic);
  const { targetAvatar, targetName, targetCompany, targetJob, targetPostName } = logic.model;
  // The switches are also shown while the options load, so the rows do not jump when the values
  // arrive. A tap in that time changes nothing, because the task returns without options. Company
  // and job are filtered before joining, so a missing one leaves no stray blank.
  return (
    <Page title="聊天设置" footer={<VelmoraLongButton title="删除" onPressed={logic.messageDel.run} />}>
      <Group>
        <Row onTap={logic.onTapAvatar} className="gap-14 py-16">
          {VelmoraImage.userAvatar(targetAvatar, { width: 50, height: 50 })}
          <span className="min-w-0 flex-1">
            <span className="block truncate text-18 font-medium">{targetName}</span>
            <span className="mt-4 block truncate text-13 text-ink-soft">
              {logic.isJobSeeker ? [targetCompany, targetJob].filter(Boolean).join(" ") : targetPostName}
            </span>
          </span>
          <Arrow />
        </Row>
        <WayOn title="查看近30天的聊天记录" onTap={logic.toChatRecord} />
        {logic.isJobSeeker && <WayOn title="查看隐私状态" onTap={logic.toPrivacyStatus} />}
      </Group>
      <Group>
        <LoadedView of={logic.options} isPart waiting={<Switches />}>
          {() => <Switches />}
        </LoadedView>
      </Group>
      <Group>
        <WayOn title="举报对方" onTap={logic.toReportComplaint} />
      </Group>
    </Page>
  );
});

/**
 * Sets a thick line above each group except the first, and takes the bottom border from the last
 * row. Rows have to be direct children for that; fragments add no element and do not disturb it.
 */
const Group = ({ children }: { children: ReactNode }) => (
  <section className="border-ground px-24 not-first:border-t-8 *:last:border-b-0">{children}</section>
);

const WayOn = ({ title, onTap }: { title: string; onTap: () => void }) => (
  <Row onTap={onTap} className="min-h-56 justify-between py-8 text-15">
    {title}
    <Arrow />
  </Row>
);

const Switches = observer(() => {
  const { options, isJobSeeker, setTopStatus, setChatBlock, setInappropriateStatus } = useLogic(ChatSetLogic);
  // Before the first load value is null, so all three are undefined and not false.
  const { topStatus, blockStatus, inappropriateStatus } = options.value ?? {};
  return (
    <>
      <SwitchRow title="置顶联系人" isOn={topStatus} onSwitch={setTopStatus.run} />
      <SwitchRow
        title="加入黑名单"
        subtitle="加入黑名单，您将不再接收对方发送的消息"
        isOn={blockStatus}
        onSwitch={setChatBlock.run}
      />
      {isJobSeeker && (
        <SwitchRow
          title="对TA的职位不感兴趣"
          subtitle="不感兴趣的岗位将不会再推荐给你"
          isOn={inappropriateStatus}
          onSwitch={setInappropriateStatus.run}
        />
      )}
    </>
  );
});

export const ChatSetBinding = binding(ChatSetPage, ChatSetLogic);
