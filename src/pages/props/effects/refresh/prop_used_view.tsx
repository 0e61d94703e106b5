/*
 * Shows one refresh of the resume: a box with its state, the charts of its effect, and lists of
 * posts whose rows open the post. The page itself only passes the charts and lists of Effects on
 * to shared widgets. State reads the loaded flags and starts the logic's tasks. Those tasks load
 * the state again, and the box follows because it is an observer.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { AppNavigator } from "@/routes/app_navigator";
import { PartHeading } from "@/widgets/heading";
import { LoadedView } from "@/widgets/loaded_view";
import { RecruitmentItem } from "@/widgets/posts/recruitment_item";
import { Arrow } from "@/widgets/row";
import { smallLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import { EffectCharts } from "../effect_charts";
import { EffectPage } from "../effect_page";
import { PropUsedLogic } from "./prop_used_logic";

export const PropUsedPage = observer(() => {
  const { effects } = useLogic(PropUsedLogic);
  return (
    <EffectPage
      title="简历刷新"
      lists={effects.lists}
      header={
        <>
          <State />
          <section className="rounded-12 bg-white px-12 pt-14 pb-8">
            <PartHeading>简历刷新效果</PartHeading>
            <EffectCharts charts={effects.charts} before="刷新前" hidesNobody />
          </section>
        </>
      }
    >
      {(post) => <RecruitmentItem post={post} onTap={() => void AppNavigator.toPostDetail(post)} />}
    </EffectPage>
  );
});

/**
 * The flags decide independently what is drawn. The button needs a prop that is unused and a
 * resume that is not being refreshed; it stays when the resume is hidden, because refresh then
 * asks whether to show it again. The hint about hiding appears whether or not a refresh is
 * running, while the last line needs a running refresh and a visible resume, so those two are not
 * seen together.
 */
const State = observer(() => {
  const { state, refresh, show } = useLogic(PropUsedLogic);
  // The least height is the same as that of the first section, so the charts below keep their
  // place while the state is loading.
  return (
    <div className="flex min-h-84 flex-col">
      <LoadedView of={state} isPart>
        {({ isUsing, isUnused, isHidden }) => (
          <>
            <section className="flex min-h-84 items-center gap-12 rounded-12 bg-linear-to-r from-white to-[#FFDDDD] p-16">
              <div className="min-w-0 flex-1">
                <h2 className="text-18 font-medium">{isUsing ? "持续刷新中" : "今日未刷新"}</h2>
                <p className="mt-6 text-12 text-ink-faint">
                  {isUsing ? "使用道具后，简历优先展示，平台曝光率翻倍" : "刷新后，简历优先展示，曝光翻倍"}
                </p>
              </div>
              {!isUsing && isUnused && (
                <VelmoraLongButton title="立即刷新" {...smallLook} className="w-84" onPressed={refresh.run} />
              )}
            </section>
            {isHidden && (
              <p className="mt-12 flex items-center justify-between gap-8 rounded-8 bg-[#FEEAEA] px-12 text-12 text-brand">
                您的简历已隐藏，暂时无法进行简历刷新
                <button
                  type="button"
                  className="flex min-h-44 shrink-0 items-center font-medium"
                  onClick={() => show.run()}
                >
                  取消隐藏
                  <Arrow className="text-brand" />
                </button>
              </p>
            )}
            {isUsing && !isHidden && (
              <p className="mt-12 rounded-8 bg-[#FFF5EB] px-12 py-10 text-12 text-brand">
                您的简历曝光加速中，一大波BOSS正在赶来
              </p>
            )}
          </>
        )}
      </LoadedView>
    </div>
  );
});

export const PropUsedBinding = binding(PropUsedPage, PropUsedLogic);
