import { CircleX } from "lucide-react";
import { observer } from "mobx-react-lite";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { PartHeading } from "@/widgets/heading";
import { ProcessView } from "@/widgets/process_view";
import { VelmoraImage } from "@/widgets/velmora_image";
import { causeOf, isToPay } from "./flow";

/** What there is to know before a step is sent. */
export const Notes = ({ title = "注意事项：", lines }: { title?: string; lines: readonly string[] }) => (
  <section className="px-24 py-24 text-12 leading-20 text-ink-faint">
    <h2 className="mb-4 font-semibold text-ink-soft">{title}</h2>
    {lines.map((line, index) => (
      <p key={line} className="pl-10 -indent-10">
        {index + 1}.{line}
      </p>
    ))}
  </section>
);

/** Somebody's portrait, or a picture that asks for one. */
export const Portrait = ({ avatar, size }: { avatar: string; size: number }) =>
  avatar ? (
    VelmoraImage.userAvatar(avatar, { width: size, height: size })
  ) : (
    <VelmoraImage source="assets/images/certification_header_img.png" width={size} height={size} />
  );

/** For whoever has named the wrong company, and would wait for it in vain. */
export const WrongName = ({ className = "" }: { className?: string }) => (
  <button
    type="button"
    className={`relative text-13 underline before:absolute before:-inset-8 ${className}`}
    onClick={() => navigator.goBackTo("/enterprise/certification")}
  >
    公司名称有误？重新填写
  </button>
);

/** The head of the two pages on which a company proves itself. Who mends what was refused reads here why. */
export const ProofHead = observer(({ isSecond, isMending }: { isSecond: boolean; isMending: boolean }) => {
  const cause = causeOf(isSecond ? "2" : "1");
  return (
    <>
      {isMending && (
        <section className="mb-20 rounded-12 bg-brand/5 px-16 py-14 text-brand">
          <h2 className="flex items-center gap-8 text-16 font-semibold">
            <CircleX className="size-20" strokeWidth={2} />
            您的审核未通过
          </h2>
          {cause && <p className="mt-6 pl-28 text-14 leading-21 wrap-anywhere">{cause}</p>}
          <WrongName className="mt-6 ml-28" />
        </section>
      )}
      {isToPay() && <ProcessView titles={["企业对公打款", "上传营业执照"]} isSecond={isSecond} />}
    </>
  );
});

/** With at least one digit behind the point. */
const yuan = (amount: number) => `¥${Number.isInteger(amount) ? amount.toFixed(1) : amount}`;

/** Where a new company proves its account to, and how much. A company that has passed owes nothing any more. */
export const RemittanceAccount = observer(() => {
  const user = find(ProfileController).userInfo;
  if (!user || !isToPay()) return null;
  const rows = {
    银行账户名称: user.bankAccountName,
    银行对公账户: user.bankAccountNumber,
    开户银行: user.openingBank,
    汇入金额: yuan(user.remitted),
  };
  return (
    <>
      <PartHeading>平台对公打款证明身份</PartHeading>
      <dl className="mt-12 rounded-12 bg-ground px-16 py-6 text-14">
        {Object.entries(rows).map(([title, value]) => (
          <div key={title} className="flex gap-16 py-10">
            <dt className="shrink-0 text-ink-faint">{title}</dt>
            <dd className="flex-1 text-right wrap-anywhere select-text">{value}</dd>
          </div>
        ))}
      </dl>
      <p className="pt-10 text-right text-13 text-brand">在 {user.remittedEndTime} 前有效</p>
    </>
  );
});
