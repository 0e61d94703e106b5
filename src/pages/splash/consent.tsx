import { dialogColors, Explanation, VelmoraDialog } from "@/widgets/velmora_dialog";
import { AgreementLink } from "@/widgets/web_link";

/** True when the user agrees to how the app treats personal data. */
export const showConsent = () =>
  VelmoraDialog.showAlert({
    title: "欢迎使用汐岚职选",
    titleTopSpace: 20,
    cancelColor: dialogColors.grey,
    contentWidget: (
      <Explanation>
        {
          "    我们承诺会采取业界先进的安全措施保护您的信息安全，在您使用本应用时，我们会向您申请或获取定位、相机、相册、日历、麦克风、通知等权限，请知悉，您同意本弹窗内容相应设备权限并不会默认开启，我们会在您使用到相应业务功能时，另行弹窗征得您的同意后开启。同时我们需要您的设备信息、应用安装列表、日志信息用于信息发布、打击违法违规行为及防止平台用户个人信息泄露。提示您注意，我们仅向16周岁以上的用户提供求职招聘服务，如果您未满16周岁，请不要以任何方式使用我们服务。当我们得知我们无意中收集了16周岁以下人士的个人信息时，我们会根据适用法律法规进行删除或采取其他合适的措施。点击同意，视为您已阅读并同意汐岚职选"
        }
        <AgreementLink index={0}>《用户协议》</AgreementLink>
        <AgreementLink index={1}>《隐私政策》</AgreementLink>
        及上述内容。
      </Explanation>
    ),
  });

/** After a refusal: true for a look around without agreeing, false to think again. */
export const showTips = () =>
  VelmoraDialog.showAlert({
    title: "温馨提示",
    okText: "游客模式",
    cancelText: "我再想想",
    cancelColor: dialogColors.grey,
    contentWidget: (
      <Explanation>
        {
          "我们非常重视对您个人信息的保护，值得您的信赖。如不同意该政策，很遗憾我们将无法为您提供完整版服务。\n如果您愿意打开网络等基础功能开关，我们可为您提供游客模式。"
        }
      </Explanation>
    ),
  });
