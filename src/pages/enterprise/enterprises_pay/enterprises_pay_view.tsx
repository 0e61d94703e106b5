/*
 * Tells a company which account to transfer money to, how much and until when. The same page
 * serves a founder and somebody mending a refusal, and isMending switches the heading and the left
 * button between going back and fetching the account again.
 */
import { observer } from "mobx-react-lite";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { UserInfo } from "@/model/user_info";
import { Page } from "@/widgets/page";
import { quietLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import { Notes, ProofHead, RemittanceAccount } from "../flow_parts";
import { EnterprisesPayLogic } from "./enterprises_pay_logic";

export const EnterprisesPayPage = observer(() => {
  // The three methods are used without their object, which works because the logic binds them. A
  // founder has hasMore true and reads 下一步; so does a mender with two causes, while one cause
  // gives 提交.
  const { isMending, hasMore, retrieve, previous, next } = useLogic(EnterprisesPayLogic);
  // An empty record stands in until the user's own is there, so the texts below can read its
  // fields.
  const user = find(ProfileController).userInfo ?? new UserInfo();
  return (
    <Page
      title="企业对公打款"
      appBar={{ isBack: false }}
      footer={
        <>
          <VelmoraLongButton
            {...quietLook}
            title={isMending ? "重新获取" : "上一步"}
            onPressed={isMending ? retrieve : previous}
          />
          <VelmoraLongButton title={hasMore ? "下一步" : "提交"} onPressed={next} />
        </>
      }
    >
      <div className="px-24 pt-8">
        <ProofHead isSecond={false} isMending={isMending} />
        <p className="pt-16 pb-24 text-14 leading-22 text-ink-soft">
          请用贵公司的对公账户<span className="text-brand">《{user.corporationName}》</span>
          ，向汐岚职选提供的指定账户汇入平台要求的金额，并尽快反馈打款结果提交审核。
        </p>
        <RemittanceAccount />
      </div>
      <Notes
        title="注意事项"
        lines={[
          `请在 ${user.remittedEndTime ?? ""} 前汇入正确的金额；`,
          "该款项仅用于企业认证，请勿向账户内汇入其他金额，个人账户汇款无效；",
          "打款认证通过后，认证款会在十五个工作日内退回到付款账号中，请留意平台通知。",
        ]}
      />
    </Page>
  );
});

export const EnterprisesPayBinding = binding(EnterprisesPayPage, EnterprisesPayLogic);
