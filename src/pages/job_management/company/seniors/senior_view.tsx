/*
 * Draws the executive's form: portrait, name, post and introduction, with the reviewers' reason on
 * top if they refused it. Each field shows the controller's merged value and sends only its own
 * part back through `enter`, so no text is kept here.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { FormView } from "@/widgets/form_view";
import { Heading } from "@/widgets/heading";
import { Page } from "@/widgets/page";
import { ReviewNote } from "@/widgets/review_note";
import { TextBox } from "@/widgets/text_box";
import { BarButton } from "@/widgets/velmora_app_bar";
import { VelmoraImage } from "@/widgets/velmora_image";
import { JMEditCompanySeniorController } from "./senior_logic";

/**
 * Has to be an observer, since a typed letter reaches its field only when the logic's new value is
 * drawn.
 */
export const JMEditCompanySeniorView = observer(() => {
  const { senior, refusal, enter, onSave, uploadChangeImage } = useLogic(JMEditCompanySeniorController);
  // Missing parts arrive as "", never undefined, so the fields stay controlled from the start. An
  // empty portrait also turns the caption from editing to uploading.
  const { avatar, bossName, post, introduction } = senior;
  return (
    <Page appBar={{ actions: <BarButton title="保存" onTap={onSave.run} /> }} className="px-24 pb-24">
      <Heading title="高管介绍" note="公司主要管理人员的介绍" />
      {refusal && (
        <div className="pt-16">
          <ReviewNote isRefused>未通过审核：{refusal}</ReviewNote>
        </div>
      )}
      <button
        type="button"
        aria-label="上传头像"
        className="relative mx-auto mt-24 block size-88 overflow-hidden rounded-full"
        onClick={uploadChangeImage.run}
      >
        {VelmoraImage.userAvatar(avatar, { width: 88, height: 88 })}
        <span className="absolute inset-x-0 bottom-0 bg-black/50 pt-2 pb-6 text-11 text-white">
          {avatar ? "可编辑" : "上传"}
        </span>
      </button>
      <FormView
        title="高管姓名"
        hint="请输入高管姓名"
        maxLength={30}
        value={bossName}
        onChange={(bossName) => enter({ bossName })}
      />
      <FormView title="TA职务" hint="请输入真实职务" maxLength={50} value={post} onChange={(post) => enter({ post })} />
      <p className="pt-16 pb-8 text-12 text-ink-faint">高管介绍</p>
      <TextBox
        aria-label="高管介绍"
        placeholder="请输入介绍"
        className="h-180"
        maxLength={1000}
        value={introduction}
        onChange={(introduction) => enter({ introduction })}
      />
    </Page>
  );
});

export const JMEditCompanySeniorBinding = binding(JMEditCompanySeniorView, JMEditCompanySeniorController);
