/*
 * Draws the account page: the phone number, the WeChat binding and the button that leads to
 * cancelling the account. It observes AccountSettingLogic, so a new number or binding in the
 * profile redraws it. Taps open a route or go back to the logic, which decides what follows.
 */
import { CircleQuestionMark } from "lucide-react";
import { observer } from "mobx-react-lite";
import { navigator } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { mask } from "@/texts/text_utils";
import { NormalListItemWidget } from "@/widgets/list_items";
import { Page } from "@/widgets/page";
import { quietLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import { AccountSettingLogic } from "./account_setting_logic";

/**
 * The WeChat row shows the user's nickname when bound and the role's own text otherwise. The help
 * button needs both isTipped and no binding, so a job seeker without WeChat sees it and a
 * recruiter doesn't.
 */
export const AccountSettingPage = observer(() => {
  // The methods may be taken out of the logic and passed as bare callbacks because it is made with
  // autoBind.
  const { user, role, isBound, onTapWechat, showBindTipsDialog } = useLogic(AccountSettingLogic);
  return (
    <Page
      title="账户与安全"
      footer={
        <VelmoraLongButton
          title="注销账号"
          {...quietLook}
          fontSize={14}
          onPressed={() => navigator.open("/jobhunter/me/setting/account_safe/remove_account")}
        />
      }
    >
      <NormalListItemWidget
        title="手机号"
        rightWidget={<span>{user?.phone ? mask(user.phone) : "未绑定"}</span>}
        onTap={() => navigator.open("/jobhunter/me/setting/change_phone")}
      />
      <div className="relative">
        <NormalListItemWidget
          title="微信登录绑定"
          rightWidget={<span className="truncate">{isBound ? user?.nickName : role.unbound}</span>}
          note="交换微信号请前往个人信息-微信号修改, 本功能为微信登录授权使用"
          onTap={onTapWechat}
        />
        {role.isTipped && !isBound && (
          <button
            type="button"
            aria-label="微信绑定说明"
            className="absolute top-14 left-106 flex size-40 items-center justify-center"
            onClick={showBindTipsDialog}
          >
            <CircleQuestionMark className="size-14 text-ink-faint" />
          </button>
        )}
      </div>
    </Page>
  );
});

export const AccountSettingBinding = binding(AccountSettingPage, AccountSettingLogic);
