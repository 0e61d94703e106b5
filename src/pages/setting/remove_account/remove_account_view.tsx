/*
 * Tells what is lost with a cancelled account, and leads on to the page that asks for a code.
 * Nothing is cancelled here; the page keeps no state, so its binding has no logic.
 */
import { navigator } from "@/core/navigator";
import { binding } from "@/core/navigator_hooks";
import { Page } from "@/widgets/page";
import { VelmoraBottomSheet } from "@/widgets/sheets/velmora_bottom_sheet";
import { faintLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import { AgreementLink } from "@/widgets/web_link";

async function goOn() {
  // Only a truthy answer from the sheet goes on; otherwise the user stays here. The opened page is
  // not waited for, so goOn ends at once.
  if (await VelmoraBottomSheet.showRemoveAccountSheet())
    void navigator.open("/jobhunter/me/setting/account_safe/remove_account_verify");
}

/** What goes with an account that is cancelled. */
export const RemoveAccountPage = () => (
  <Page
    title="注销账号"
    className="px-24 pt-16"
    footer={<VelmoraLongButton title="已考虑好了，确认注销" {...faintLook} onPressed={goOn} />}
  >
    <p className="text-14 leading-24 whitespace-pre-line text-ink-soft">
      {"请您确认您是否注销该账号:\n"}
      在您注销前，如有剩余的岚豆、虚拟道具、红包、卡券等权益建议您继续将其使用/消耗/兑换完毕，否则您一旦点击【已考虑好了，确认注销】按钮，将视为您自愿放弃对前述产品与服务的所有权，并同意汐岚职选平台将其退还给企业/全部清空并无法恢复。请您慎重考虑相关内容建议您前往阅读
      <AgreementLink index={5}>《汐岚职选注销协议》</AgreementLink>
    </p>
  </Page>
);

export const RemoveAccountBinding = binding(RemoveAccountPage);
