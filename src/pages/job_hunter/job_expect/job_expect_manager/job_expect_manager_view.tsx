/*
 * Shows the expectations as rows that open the form, with a count, a button for adding, the job
 * status and a notice while the resume is hidden. The parts take the same logic from useLogic and
 * observe it themselves, so each redraws for what it reads. Changes run through the logic's tasks
 * and come back through the shared controllers.
 */
import { Plus } from "lucide-react";
import { observer } from "mobx-react-lite";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { Arrow, Row } from "@/widgets/row";
import { VelmoraSwitch } from "@/widgets/velmora_switch";
import { jobStatus } from "../../resume/own_resume";
import { termsOf, titleOf } from "../expectation_texts";
import { JobExpectManagerLogic } from "./job_expect_manager_logic";

/**
 * Serves both as the total beside the count and as the point where the add button goes away. The
 * server keeps a limit of its own and refuses a fourth expectation.
 */
const MOST = 3;

/**
 * JobStatus is given both as the waiting view and as the loaded one, so the row stays in place
 * while the resume loads.
 */
export const JobExpectManagerPage = observer(() => {
  const logic = useLogic(JobExpectManagerLogic);
  return (
    <Page className="px-24 pb-24">
      <div className="flex items-baseline justify-between pt-10">
        <h1 className="text-24 font-medium">想找什么工作？</h1>
        <span className="text-15">
          <span className="text-brand">{logic.jobExpNum}</span>/{MOST}
        </span>
      </div>
      <p className="pt-6 pb-16 text-14 text-ink-faint">添加多个求职期望，可获得更多精准高薪工作机会</p>
      <Expectations />
      <div className="flex flex-col pt-12">
        <LoadedView of={logic.resume} isPart waiting={<JobStatus />}>
          {() => <JobStatus />}
        </LoadedView>
      </div>
      <HiddenResume />
    </Page>
  );
});

const Expectations = observer(() => {
  // openForm can be taken off the logic because its methods are bound. Called with an expectation
  // it edits, without one it adds.
  const { expectations, openForm } = useLogic(JobExpectManagerLogic);
  return (
    <>
      {expectations.map((expectation) => (
        <Row
          key={expectation.id}
          onTap={() => openForm(expectation)}
          line="border-line not-first-of-type:border-t-[0.5px]"
          className="h-73 gap-12"
        >
          <span className="min-w-0 flex-1">
            <span className="block truncate text-16">{titleOf(expectation)}</span>
            <span className="mt-5 block truncate text-12 text-ink-faint">{termsOf(expectation)}</span>
          </span>
          <Arrow className="text-ink-soft" />
        </Row>
      ))}
      {expectations.length >= MOST ? (
        <div className="h-1 bg-ground" />
      ) : (
        <button
          type="button"
          className="mt-12 flex h-51 w-full items-center justify-center gap-8 rounded-8 border-[0.5px] border-brand text-16 text-brand"
          onClick={() => openForm()}
        >
          <span className="flex size-16 items-center justify-center rounded-full bg-brand text-white">
            <Plus className="size-12" strokeWidth={2.4} />
          </span>
          继续添加求职期望
        </button>
      )}
    </>
  );
});

/**
 * An observer of its own, since it is drawn from inside LoadedView and has to follow the status by
 * itself.
 */
const JobStatus = observer(() => {
  const logic = useLogic(JobExpectManagerLogic);
  return (
    <Row onTap={logic.showJobWantedDialog.run} line="" className="h-60">
      <span className="flex-1 text-16">求职状态</span>
      <span className="mr-8 text-12 text-ink-soft">{jobStatus().name}</span>
      <Arrow className="text-ink-soft" />
    </Row>
  );
});

/**
 * The switch is fixed to on and works in one direction. Success sets hideResume to false, which
 * removes the whole notice; after a refusal the flag stays and the switch still reads on.
 */
const HiddenResume = observer(() => {
  const logic = useLogic(JobExpectManagerLogic);
  if (!find(ProfileController).hideResume) return null;
  return (
    <div className="flex items-center border-t border-ground py-16">
      <div className="flex-1">
        <p className="text-16">隐藏简历已打开</p>
        <p className="mt-4 text-12 text-ink-soft">当前招聘者无法查看您的期望及状态</p>
      </div>
      <div className="-mr-9">
        <VelmoraSwitch value onChanged={() => logic.setHideResumeToBoss.run()} aria-label="隐藏简历" />
      </div>
    </div>
  );
});

export const JobExpectManagerBinding = binding(JobExpectManagerPage, JobExpectManagerLogic);
