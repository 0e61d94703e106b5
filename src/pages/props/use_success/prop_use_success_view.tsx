/*
 * Tells a recruiter that the chat card is active and offers the ways on, each a method of the
 * logic. The arrow in the app bar calls leave directly, because the logic refuses an ordinary
 * back.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { Page } from "@/widgets/page";
import { VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraLongButton, whiteLook } from "@/widgets/velmora_long_button";
import { PropUseSuccessLogic } from "./prop_use_success_logic";

export const PropUseSuccessPage = observer(() => {
  // The logic binds its methods, so they still work when taken off it and passed as handlers.
  const { leave, findTalents, showDetails } = useLogic(PropUseSuccessLogic);
  return (
    <Page appBar={{ onTapBack: leave }} isGrey className="px-24 text-center">
      <VelmoraImage source="assets/images/icon_pay_success.svg" width={60} height={60} className="mx-auto mt-60" />
      <h1 className="mt-20 text-18 font-medium">恭喜您使用"搜索畅聊卡"成功</h1>
      <p className="mt-10 mb-48 text-13 text-ink-faint">您已激活搜索畅聊卡，快去跟心仪的人才沟通吧</p>
      <VelmoraLongButton title="找人才" onPressed={findTalents} />
      <VelmoraLongButton title="查看详情" className="mt-16" {...whiteLook} onPressed={showDetails} />
    </Page>
  );
});

export const PropUseSuccessBinding = binding(PropUseSuccessPage, PropUseSuccessLogic);
