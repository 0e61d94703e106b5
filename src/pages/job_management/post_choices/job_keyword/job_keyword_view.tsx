/*
 * Draws the keywords on offer as a grid of chips and reports taps to the logic, which holds the
 * choice, its limit and the keywords written by hand. A tap goes to toggle, the observer draws
 * again with the new choice, and the confirm button, enabled once something is chosen, closes the
 * page through submit.
 */
import { Plus } from "lucide-react";
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { Chip } from "@/widgets/chip";
import { Heading } from "@/widgets/heading";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { ConfirmButtonView } from "@/widgets/velmora_long_button";
import { JobKeywordLogic } from "./job_keyword_logic";

export const JobKeywordPage = observer(() => {
  const logic = useLogic(JobKeywordLogic);
  // The methods still work when taken off the logic because it binds them to itself. The tags are
  // drawn from offered, so LoadedView below gives nothing for a loaded model.
  const { page, keywordModel, offered, isChosen, toggle, hasSelected, showCustomDialog, submit } = logic;
  return (
    <Page className="px-24 pb-24" footer={<ConfirmButtonView text="确定" enabled={hasSelected} onTap={submit} />}>
      <Heading title={page.args.jobDatum.name} note="你的偏好选择将用于为你推荐更合适的候选人" />
      <div className="flex h-72 items-center justify-between">
        <h2 className="text-16 font-bold">最多可选5条</h2>
        <button
          type="button"
          className="-mr-12 flex h-44 items-center gap-3 px-12 text-12 text-brand"
          onClick={() => showCustomDialog()}
        >
          <Plus className="size-14" />
          自定义招聘偏好
        </button>
      </div>
      <div className="grid grid-cols-3 gap-15">
        {offered.map((keyword) => (
          <Chip
            key={keyword.k}
            text={keyword.k}
            isChosen={isChosen(keyword)}
            onTap={() => toggle(keyword)}
            className="aspect-5/2 truncate px-6 text-12"
          />
        ))}
      </div>
      <div className="mt-24 flex">
        <LoadedView of={keywordModel} isPart>
          {() => null}
        </LoadedView>
      </div>
    </Page>
  );
});

export const JobKeywordBinding = binding(JobKeywordPage, JobKeywordLogic);
