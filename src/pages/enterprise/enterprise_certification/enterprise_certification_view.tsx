/*
 * Shows the portrait, the company name and the position, with a button that saves them and moves
 * on. The fields write each change into the form, and the portrait button runs the upload task.
 * Going back signs the user out, since the back arrow is wired to signOut instead of an earlier
 * page.
 */
import { observer } from "mobx-react-lite";
import { signOut } from "@/actions/sign_out";
import { binding, useLogic } from "@/core/navigator_hooks";
import { FieldRow } from "@/widgets/info_row";
import { Page } from "@/widgets/page";
import { SwitchingAccounts } from "@/widgets/switching_accounts";
import { ConfirmButtonView } from "@/widgets/velmora_long_button";
import { Notes, Portrait } from "../flow_parts";
import { EnterpriseCertificationLogic } from "./enterprise_certification_logic";

export const EnterpriseCertificationPage = observer(() => {
  // The two tasks can be taken off the logic because they are called through their own run. The
  // canSubmit of this render both enables the button and guards its tap.
  const { form, canSubmit, editAvatar, submitCompany } = useLogic(EnterpriseCertificationLogic);
  // The form replaces its whole values object on each change and holds it by reference, so reading
  // it here is what renders the page again. Changing a field of that object in place would not.
  const { avatar, corporationName, outPost } = form.values;
  return (
    <Page title="企业认证" appBar={{ onTapBack: () => signOut(), actions: <SwitchingAccounts /> }}>
      <div className="flex justify-center pt-20 pb-12">
        <button
          type="button"
          aria-label="选择头像"
          className="relative flex before:absolute before:-inset-10"
          onClick={editAvatar.run}
        >
          <Portrait avatar={avatar} size={60} />
        </button>
      </div>
      <FieldRow
        title="我的公司"
        hint="请输入公司名称"
        maxLength={30}
        value={corporationName}
        onChange={(corporationName) => form.change({ corporationName })}
      />
      <FieldRow
        title="我的职务"
        hint="请输入真实职务"
        maxLength={20}
        value={outPost}
        onChange={(outPost) => form.change({ outPost })}
      />
      <div className="px-24 pt-32">
        <ConfirmButtonView text="保存并进入下一步" enabled={canSubmit} onTap={() => canSubmit && submitCompany.run()} />
      </div>
      <Notes
        lines={[
          "请输入您所属公司营业执照上的公司名称；",
          "执照上没有名称的，请填写经营者姓名和店名，如“王芳（芳芳小吃）”；",
          "请注意区分总公司和分公司；",
          "公司名称将用于后续的企业认证使用，请确保准确性。",
        ]}
      />
    </Page>
  );
});

export const EnterpriseCertificationBinding = binding(EnterpriseCertificationPage, EnterpriseCertificationLogic);
