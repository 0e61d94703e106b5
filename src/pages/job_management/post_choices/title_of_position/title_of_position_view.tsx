/*
 * Searches as the recruiter types and closes the page with the post type that is tapped. Typing,
 * submitting and retrying all go through setJobTitle, and the logic answers with hits, an empty
 * list or a failure, each drawn below the field.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { Heading } from "@/widgets/heading";
import { FailedList, NoDataType, NoDataWidget } from "@/widgets/no_data_widget";
import { Page } from "@/widgets/page";
import { Hits, NamesFound } from "@/widgets/search_hits";
import { TextLine } from "@/widgets/text_box";
import { TitleOfPositionLogic } from "./title_of_position_logic";

const LONGEST = 20;

export const TitleOfPositionPage = observer(() => {
  // Null postDicts, before a search and after a failure, draws no empty notice. The results are
  // keyed by the text, so new text mounts them afresh while the field above keeps its place and
  // focus.
  const { page, jobTitle, setJobTitle, postDicts, hits, isWaiting, failure } = useLogic(TitleOfPositionLogic);
  return (
    <Page scrolls={false}>
      <div className="shrink-0 px-24">
        <Heading title="职位类型" note="不要填写QQ、微信、电话等联系方式，以及特殊符号" />
        <div className="mt-12">
          <TextLine
            enterKeyHint="search"
            placeholder="职位类型"
            aria-label="职位类型"
            maxLength={LONGEST}
            value={jobTitle}
            onChange={setJobTitle}
            onSubmitted={setJobTitle}
          />
        </div>
      </div>
      <div key={jobTitle} className="min-h-0 flex-1 scrolls-y px-24">
        <Hits areOld={isWaiting}>
          <NamesFound hits={hits} onTap={({ item }) => page.close(item)} />
        </Hits>
        {postDicts?.length === 0 && <NoDataWidget title="暂无数据" type={NoDataType.NO_SEAERCH_DATA} />}
        {failure !== null && <FailedList message={failure} onRetry={() => setJobTitle(jobTitle)} />}
      </div>
    </Page>
  );
});

export const TitleOfPositionBinding = binding(TitleOfPositionPage, TitleOfPositionLogic);
