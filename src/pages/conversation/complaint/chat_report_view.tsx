/*
 * Lists the complaint reasons, each with its remark if it has one, and hands a tapped reason to
 * the logic's task, which asks for the detail. A button that floats over the list leads to the
 * complaints already made.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { AppNavigator } from "@/routes/app_navigator";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { Arrow, Row } from "@/widgets/row";
import { ChatReportLogic } from "./chat_report_logic";

/**
 * Before the safe area is added, the button reaches 24 + 40 = 64 units up from the bottom; the
 * list's bottom padding of 74 lets its last row scroll clear of it.
 */
export const ChatReportPage = observer(() => {
  const logic = useLogic(ChatReportLogic);
  return (
    <Page title="举报投诉" isGrey scrolls={false}>
      <PagedListView list={logic.reasons} className="px-24 pb-74">
        {(reason) => (
          <Row onTap={() => logic.showReportDetail.run(reason)} className="min-h-68 justify-between gap-20 py-12">
            <span>
              <span className="block text-16">{reason.name}</span>
              {reason.remark && <span className="mt-4 block text-12">{reason.remark}</span>}
            </span>
            <Arrow />
          </Row>
        )}
      </PagedListView>
      <button
        type="button"
        className="absolute right-16 bottom-[calc(24*var(--spacing)+env(safe-area-inset-bottom,0px))] h-40 rounded-full bg-white px-20 text-14 shadow-[0_2px_10px_rgb(0_0_0/0.12)]"
        onClick={() => AppNavigator.toReportRecord()}
      >
        举报记录
      </button>
    </Page>
  );
});

export const ChatReportBinding = binding(ChatReportPage, ChatReportLogic);
