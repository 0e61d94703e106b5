import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_view";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { TextInput } from "@/widgets/velmora_text_field";
import { EditOutPostLogic } from "./edit_out_post_logic";

export const EditOutPostPage = observer(() => {
  const logic = useLogic(EditOutPostLogic);
  return (
    <Page className="px-24 pt-8">
      <h1 className="text-24 font-bold">我的职务</h1>
      <p className="mt-8 text-14 text-ink-faint">填写职务名称，让人才更了解你的身份</p>
      <TextInput
        enterKeyHint="done"
        autoComplete="organization-title"
        placeholder="请输入职务"
        aria-label="请输入职务"
        className="mt-20 h-56 w-full border-b-[0.5px] border-line bg-transparent text-14"
        value={logic.outPost}
        onChange={(text) => {
          logic.outPost = text;
        }}
      />
      <div className="mt-12 flex min-h-30">{!logic.isCloseTips && <QuotaNote />}</div>
      <VelmoraLongButton
        title="保存"
        enabled={logic.outPost !== ""}
        className="mt-40"
        onPressed={logic.onTapDone.run}
      />
    </Page>
  );
});

const QuotaNote = observer(() => {
  const { quota, closeTips } = useLogic(EditOutPostLogic);
  return (
    <LoadedView of={quota} isPart>
      {({ base, leave }) => (
        <div className="flex h-30 min-w-0 flex-1 items-center rounded-3 bg-[#F8D6D6]/50 pl-10 text-12 text-brand">
          <p className="min-w-0 flex-1 truncate">
            注：每月可修改次数{base} 您本月还可修改{leave}次
          </p>
          <button
            type="button"
            aria-label="关闭"
            className="relative flex px-10 before:absolute before:-inset-y-14 before:inset-x-0"
            onClick={closeTips}
          >
            <VelmoraImage source="assets/chat/chat_list_x.svg" width={10} height={10} color="#F42F2F" />
          </button>
        </div>
      )}
    </LoadedView>
  );
});
