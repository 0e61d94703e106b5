import { Radio } from "@base-ui/react/radio";
import { RadioGroup } from "@base-ui/react/radio-group";
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { ChoiceMark } from "@/widgets/velmora_choice";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { TransferAdminLogic } from "./transfer_admin_logic";

export const CompanyTransferAdminPage = observer(() => {
  const logic = useLogic(TransferAdminLogic);
  return (
    <Page
      title="选择同事"
      isGrey
      scrolls={false}
      footer={<VelmoraLongButton title="确定" onPressed={logic.goOn.run} />}
    >
      <RadioGroup
        aria-label="选择同事"
        value={logic.selected}
        onValueChange={setter(logic, "selected")}
        className="flex min-h-0 flex-1 flex-col"
      >
        <PagedListView list={logic.colleagues} isLive className="pt-4">
          {(colleague) => (
            <Radio.Root
              value={colleague}
              className="flex w-full cursor-pointer items-center gap-12 px-12 pb-10 text-left"
            >
              <ChoiceMark isChosen={colleague === logic.selected} size={18} />
              <span className="flex min-w-0 flex-1 items-center gap-12 rounded-12 bg-white px-16 py-14">
                <span className="min-w-0 flex-1">
                  <span className="block truncate text-16 font-medium">{colleague.realName || "姓名"}</span>
                  <span className="mt-2 block truncate text-13 text-ink-faint">{colleague.outPost || "职务"}</span>
                </span>
                <span className="shrink-0 text-13 text-ink-soft">{colleague.phone}</span>
              </span>
            </Radio.Root>
          )}
        </PagedListView>
      </RadioGroup>
    </Page>
  );
});

export const TransferAdminBinding = binding(CompanyTransferAdminPage, TransferAdminLogic);
