/*
 * Tells a job seeker which contact data the recruiter of this chat has received, and when. The
 * recruiter's name and company come from the page's arguments and show at once, while the times
 * are loaded from the server. Each time is a ready text that is empty if the data was never given,
 * and that emptiness decides which sections appear.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { LoadedView } from "@/widgets/loaded_view";
import { EmptyList } from "@/widgets/no_data_widget";
import { PicturePage } from "@/widgets/picture_page";
import { joined } from "@/widgets/posts/post_texts";
import { VelmoraImage } from "@/widgets/velmora_image";
import { PrivacyStatusLogic } from "./privacy_status_logic";

export const PrivacyStatusPage = observer(() => {
  const { chatModel, times } = useLogic(PrivacyStatusLogic);
  const { targetAvatar, targetName, targetCompany, targetJob } = chatModel;
  // Three sections at most: with a time for wechat alone, just that one is drawn. If all three
  // times are empty, EmptyList takes their place, so the area is never left blank.
  return (
    <PicturePage
      picture="assets/images/bg_privacy_status.svg"
      headline="查看隐私状态"
      note="检查你的个人隐私信息，了解你的个人信息相对于当前BOSS的公开状态，以下展示的是你近期个人信息状况"
      className="flex flex-col px-16"
    >
      <div className="-mx-16 mt-16 flex flex-1 flex-col rounded-t-20 bg-white px-24 pt-24 pb-20">
        <h2 className="text-18 font-bold">当前BOSS信息</h2>
        <div className="flex shrink-0 items-center gap-18 border-b border-ground py-20">
          {VelmoraImage.userAvatar(targetAvatar, { width: 47, height: 47 })}
          <div className="min-w-0">
            <p className="truncate text-18 font-semibold">{targetName}</p>
            <p className="mt-4 truncate text-12 text-ink-soft">{joined(targetCompany, targetJob)}</p>
          </div>
        </div>
        <LoadedView of={times}>
          {({ wechat, phone, resume }) => (
            <>
              <Given icon="wx" title="微信号" time={wechat}>
                与此BOSS交换了微信，对方可以通过微信与你联系
              </Given>
              <Given icon="phone" title="手机号" time={phone}>
                与此BOSS交换了手机号，对方可能会与您电话联系
              </Given>
              <Given icon="resume" title="附件简历" time={resume}>
                向此BOSS发送了附件简历，其中包含（电话、微信、邮箱、信息），对方可能通过上述信息与您直接联系
              </Given>
              {!wechat && !phone && !resume && <EmptyList />}
            </>
          )}
        </LoadedView>
      </div>
    </PicturePage>
  );
});

interface GivenProps {
  /**
   * The part of the file name that differs: "wx" gives assets/images/icon_privacy_wx.svg, so each
   * value needs a picture of that name.
   */
  icon: string;
  title: string;
  time: string;
  /**
   * The rest of the sentence that begins with the time, so it has to read on from there.
   */
  children: string;
}

/**
 * An empty time is returned as it is, and React draws nothing for an empty text, so the caller
 * needs no condition of its own.
 */
const Given = ({ icon, title, time, children }: GivenProps) =>
  time && (
    <section className="mt-20 flex gap-16">
      <VelmoraImage source={`assets/images/icon_privacy_${icon}.svg`} width={34} height={34} />
      <div>
        <h3 className="text-16 font-medium">{title}</h3>
        <p className="mt-2 text-12 leading-18 text-ink-soft">
          您于{time}
          {children}
        </p>
      </div>
    </section>
  );

export const PrivacyStatusBinding = binding(PrivacyStatusPage, PrivacyStatusLogic);
