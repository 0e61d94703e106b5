/*
 * Draws the expectation form and passes every tap and change to JobExpectLogic. The edit mode
 * decides the frame: at sign-up there is no back button, saving sits in the app bar and the footer
 * offers to sign out; otherwise the footer holds save and, where allowed, delete.
 */
import { observer } from "mobx-react-lite";
import { signOut } from "@/actions/sign_out";
import { S } from "@/common/l10n";
import { binding, useLogic } from "@/core/navigator_hooks";
import { JobExpEditType } from "@/routes/page_modes";
import { PostType } from "@/shared/codes";
import { Fold } from "@/widgets/fold";
import { Heading } from "@/widgets/heading";
import { ChooseListItem } from "@/widgets/list_items";
import { Page } from "@/widgets/page";
import { SwitchButton } from "@/widgets/velmora_choice";
import { quietLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import { JobExpectLogic } from "./job_expect_logic";

/**
 * The index of the switch is the jobType itself, 0 for full-time and 1 for part-time. Choosing
 * part-time folds the salary away but leaves its amounts in the form, so they are back after
 * switching again. The city has no onTap and is just shown.
 */
export const JobExpectPage = observer(() => {
  const logic = useLogic(JobExpectLogic);
  const { jobType, postName, businessName, jobCityName } = logic.form;
  const isOnboarding = logic.editType === JobExpEditType.LOGIN_ADD;
  const isEdited = logic.editType === JobExpEditType.EDIT;
  return (
    <Page
      appBar={{ isBack: !isOnboarding, actions: isOnboarding && <Next logic={logic} /> }}
      footer={isOnboarding ? <SignOut /> : <Save logic={logic} />}
      className="px-24"
    >
      <Heading title={isEdited ? "编辑求职期望" : S.current.add_job_expect} />
      <p className="pt-6 pb-16 text-13 text-ink-faint">
        {isEdited ? "完善期望职位，可获得更多面试高薪机会" : S.current.add_job_expect_tips}
      </p>
      <ChooseListItem title="求职类型">
        <SwitchButton
          label="求职类型"
          leftTitle="全职"
          rightTitle="兼职"
          selectedIndex={jobType ?? 0}
          onChanged={(jobType) => logic.change({ jobType })}
        />
      </ChooseListItem>
      <ChooseListItem
        title="期望职位"
        isMissing={postName === null}
        subtitle={postName}
        hint="请选择期望职位"
        onTap={logic.onTapChooseJob}
      />
      <ChooseListItem title="期望行业" subtitle={businessName || "不限"} onTap={logic.onTapChooseBusiness} />
      <Fold isOpen={jobType !== PostType.partTime}>
        <ChooseListItem title="薪资要求" subtitle={logic.exploreMoney ?? "面议"} onTap={logic.onTapChooseSalary} />
      </Fold>
      <ChooseListItem title="工作城市" subtitle={jobCityName} />
    </Page>
  );
});

/**
 * Reads isSave in its own observer, so it lights up once a job is picked.
 */
const Next = observer(({ logic }: { logic: JobExpectLogic }) => (
  <div className="w-70">
    <VelmoraLongButton title="下一步" fontSize={14} height={30} enabled={logic.isSave} onPressed={logic.save.run} />
  </div>
));

/**
 * The way out at sign-up, where the page has no back button.
 */
const SignOut = () => <VelmoraLongButton title="退出登录" {...quietLook} onPressed={() => signOut()} />;

/**
 * Delete appears while an existing expectation is edited and the resume holds more than one.
 */
const Save = observer(({ logic }: { logic: JobExpectLogic }) => (
  <>
    {logic.canDelete && <VelmoraLongButton title="删除" {...quietLook} onPressed={logic.deleteJobExp.run} />}
    <VelmoraLongButton title={S.current.save} className="flex-2" enabled={logic.isSave} onPressed={logic.save.run} />
  </>
));

export const JobExpectBinding = binding(JobExpectPage, JobExpectLogic);
