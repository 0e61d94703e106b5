/*
 * Shows the user's job expectations as tabs, each with a list of posts fitting it. The page has
 * the logic renew and load the expectations, and hands over to the tabs once LoadedView has them.
 * With no expectations, a notice leads to the page where they are managed. The chosen tab is kept
 * in the logic, not in the view.
 */
import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { S } from "@/common/l10n";
import { navigator } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { postOf } from "@/pages/job_hunter/job_expect/expectation_texts";
import { LoadedView } from "@/widgets/loaded_view";
import { ListNotice } from "@/widgets/no_data_widget";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { MessagePostList } from "./message_post_list_view";
import { NewPostLogic } from "./new_post_logic";

export const NewPostPage = observer(() => {
  const { getJobExpectationList, renew } = useLogic(NewPostLogic);
  // React takes what renew returns as the cleanup and runs the effect again when the reference
  // changes, so renew has to stay the same function between renders.
  useEffect(renew, [renew]); // whenever the page comes to sight
  return <LoadedView of={getJobExpectationList}>{() => <Expectations />}</LoadedView>;
});

/**
 * An observer of its own: the function given to LoadedView runs outside the page's render, so
 * reads made there would not be tracked by the page.
 */
const Expectations = observer(() => {
  const logic = useLogic(NewPostLogic);
  const { expectations } = logic;
  if (expectations.length === 0) {
    return (
      <ListNotice
        title={S.current.add_job_expect_tips}
        button={S.current.add_job_expect}
        onTap={() => void navigator.open("/jobhunter/job_expect/job_expect_manager")}
      />
    );
  }
  // Expectations for the same work share one list from listOf, so the pages are keyed by the
  // expectation's id, which stays distinct.
  return (
    <Tabs index={logic.index} onChanged={setter(logic, "index")}>
      <TabRow
        titles={expectations.map(postOf)}
        look="chips"
        fontSize={14}
        className="border-t-[0.3px] border-line px-12"
      />
      <TabPages swipes>
        {expectations.map((expectation) => (
          <MessagePostList key={expectation.id} logic={logic.listOf(expectation)} />
        ))}
      </TabPages>
    </Tabs>
  );
});

export const NewPostBinding = binding(NewPostPage, NewPostLogic);
