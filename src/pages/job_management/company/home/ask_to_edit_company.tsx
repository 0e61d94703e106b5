import { VelmoraDialog } from "@/widgets/velmora_dialog";

/** What the administrator changes here, all recruiters of the company stand for. */
export const askToEditCompany = (name: string) =>
  VelmoraDialog.showAlert({
    title: "特别提醒",
    contentWidget: (
      <p className="text-justify">
        您即将修改<b className="font-semibold text-ink">{name}</b>的公司信息，该操作将对该公司全体BOSS生效
      </p>
    ),
    okText: "确定",
    okColor: "var(--color-brand)",
    cancelText: "关闭",
    dismissOnTouchOutside: true,
  });
