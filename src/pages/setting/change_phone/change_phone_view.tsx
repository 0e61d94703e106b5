import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_view";
import { S } from "@/generated/l10n";
import { mask } from "@/utils/text_utils";
import { IconButton } from "@/widgets/icon_button";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { PhoneCodeCard } from "@/widgets/phone_code/phone_code_card";
import { VelmoraImage } from "@/widgets/velmora_image";
import { ChangePhoneLogic } from "./change_phone_logic";

export const ChangePhonePage = observer(() => {
  const logic = useLogic(ChangePhoneLogic);
  const { form, currentPhone, mayChange, isTipClosed, closeTips, onTapVerifyCode, save } = logic;
  return (
    <Page className="px-24">
      <header className="text-12 leading-18 text-ink-faint">
        <h1 className="mt-20 mb-8 text-24 leading-32 font-semibold text-ink">修改手机号</h1>
        <p>
          修改手机号码，修改手机号码后，可以使用新手机号登录{S.current.app_name}
          ，聊天时“交换电话”功能的手机号会一同修改
        </p>
        <p className="mt-8">当前手机号:{currentPhone ? mask(currentPhone) : "未绑定"}</p>
        {!isTipClosed && (
          <div className="mt-12 flex min-h-30">
            <LoadedView of={logic.quota} isPart>
              {({ base, leave }) => (
                <p className="flex flex-1 items-center rounded-4 bg-[#F8D6D6]/50 pl-12 text-brand">
                  <span className="flex-1 truncate">
                    注：每月可修改次数{base} 您本月还可修改{leave}次
                  </span>
                  <IconButton label="关闭" className="-my-7" onTap={closeTips}>
                    <VelmoraImage source="assets/chat/chat_list_x.svg" width={10} height={10} color="#F42F2F" />
                  </IconButton>
                </p>
              )}
            </LoadedView>
          </div>
        )}
      </header>
      <div className="mt-12 *:px-0!">
        <PhoneCodeCard
          form={form}
          title="保存"
          enabled={mayChange}
          hasCountryCode
          onTapVerifyCode={onTapVerifyCode}
          onConfirm={save.run}
        />
      </div>
    </Page>
  );
});
