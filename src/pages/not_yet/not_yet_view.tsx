import { observer } from "mobx-react-lite";
import { asset } from "@/assets";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_view";
import { Page } from "@/widgets/page";
import { SwitchingAccounts } from "@/widgets/switching_accounts";

/** Says that a page is still being built. Where no way leads back, the user can change over to the other role or sign out. */
export const NotYetPage = observer(() => {
  const isFirst = navigator.layers[0] === useLayer();
  return (
    <Page appBar={isFirst ? { isBack: false, actions: <SwitchingAccounts isShowLabel /> } : {}}>
      <div className="flex h-full flex-col items-center justify-center gap-12 pb-100">
        <img src={asset("assets/images/no_data_2.svg")} alt="" className="w-160" />
        <h1 className="text-14 text-ink-faint">这个页面还在建设中</h1>
        {isFirst && (
          <button type="button" className="p-12 text-14 text-brand" onClick={() => find(ProfileController).loginOut()}>
            退出登录
          </button>
        )}
      </div>
    </Page>
  );
});
