/*
 * Shows the activity in which one friend's help wins a free refresh of the resume: a heading, the
 * progress, the steps and the rules. The progress waits for the loaded activity, while the rest is
 * fixed text that stands there from the start. Progress goes by the first helper, and its large
 * button turns from sharing to claiming once there is one. Both tasks belong to the logic, which
 * also loads the activity again while the page is open, so the button can change without a tap.
 */
import { Plus } from "lucide-react";
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { asset } from "@/assets";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { PropFreeModel } from "@/model/props/prop_free_model";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { SystemColor, SystemStateBar } from "@/widgets/system_state_bar";
import { NetImageDefaultStyle, SourceType, VelmoraImage } from "@/widgets/velmora_image";
import { PropFreeLogic } from "./prop_free_logic";
import "./prop_free.css";

/**
 * Shown in this order and numbered from 1 by their place. The texts are also the React keys, so no
 * two may be alike.
 */
const STEPS = ["分享给微信好友", "好友为您助力", "领取免费道具"];
/**
 * The list numbers these by its own markers, so a rule needs no number in its text.
 */
const RULES = [
  "活动发起后24小时内有效，逾期未助力可重新发起",
  "有1位好友助力成功，即可领取1次简历刷新",
  "领取后可在【道具商城】-【我的道具】中使用",
];

export const PropFreePage = observer(() => {
  const { activity } = useLogic(PropFreeLogic);
  // White bar and back button go with the red top of the gradient, which the transparent app bar
  // lets through. The section around the progress has a fixed height, so the parts below don't
  // move when the activity arrives.
  return (
    <SystemStateBar color={SystemColor.white}>
      <Page
        background="linear-gradient(#F32E2E, #FF8A4F)"
        appBar={{ bgColor: "transparent", backColor: "white" }}
        className="px-30 pb-30"
      >
        <header className="flex h-136 items-center justify-between text-white">
          <h1 className="text-28 leading-38 font-bold">
            好友助力
            <br />
            免费领道具
          </h1>
          <img
            src={asset("assets/images/free_prop_rocket.png")}
            alt=""
            className="free-prop-floats -mr-18 h-136 w-140"
          />
        </header>
        <section className="relative mt-16 flex h-210 flex-col rounded-16 border-6 border-[#FFC9BD] bg-white pt-18">
          <LoadedView of={activity} isPart>
            {(activity) => <Progress activity={activity} />}
          </LoadedView>
        </section>
        <Part title="活动流程">
          <ol className="flex justify-between">
            {STEPS.map((step, index) => (
              <li key={step} className="flex w-88 flex-col items-center gap-8 text-center text-12">
                <span className="flex size-32 items-center justify-center rounded-full bg-[#FFE7E0] text-16 font-semibold text-brand">
                  {index + 1}
                </span>
                {step}
              </li>
            ))}
          </ol>
        </Part>
        <Part title="活动规则">
          <ol className="list-decimal space-y-6 pl-16 text-12 leading-18 text-ink-soft">
            {RULES.map((rule) => (
              <li key={rule}>{rule}</li>
            ))}
          </ol>
        </Part>
      </Page>
    </SystemStateBar>
  );
});

const Part = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className="mt-18 rounded-16 bg-white/95 px-16 pt-14 pb-16">
    <h2 className="mb-12 text-center text-15 font-semibold text-[#B0250C]">{title}</h2>
    {children}
  </section>
);

/** The captain and one friend make two. */
const Progress = observer(({ activity: { createUserAvatar, helpers } }: { activity: PropFreeModel }) => {
  // LoadedView hands over the activity alone, so the tasks are fetched from the logic here.
  const { share, claim } = useLogic(PropFreeLogic);
  // A null or empty list leaves friend undefined: the progress reads 1/2 and a plus stands in the
  // second place. One helper makes it 2/2 and puts their picture there. Further helpers would
  // change nothing.
  const friend = helpers?.[0];
  // Until a friend has helped, the plus and the large button do the same. The button's coloured
  // span lies at a negative depth to stay behind the text, and isolate keeps it within the button;
  // without that it would slip behind the white section. The finger takes no pointer events, so
  // that a tap on it reaches the button beneath.
  return (
    <>
      <h2 className="flex items-center justify-center gap-8 text-12 font-medium text-[#B0250C]">
        <Mark />
        <span>
          好友助力进度 <span className="text-16">{friend ? 2 : 1}</span>/2
        </span>
        <Mark isRight />
      </h2>
      <div className="mt-20 flex justify-center gap-60">
        <Person avatar={createUserAvatar} name="队长" />
        {friend ? (
          <Person avatar={friend.avatar} name={friend.name} />
        ) : (
          <button
            type="button"
            aria-label="邀请好友"
            className="flex size-50 items-center justify-center rounded-6 border border-[#D47F6E] bg-[#FFE7E0] text-[#FF7DA2]"
            onClick={() => void share.run()}
          >
            <Plus className="size-30" />
          </button>
        )}
      </div>
      <button
        type="button"
        className="relative isolate mx-auto mt-20 h-46 w-210 text-16 font-semibold text-white"
        onClick={() => void (friend ? claim : share).run()}
      >
        <span className="free-prop-beats absolute inset-0 -z-1 rounded-full bg-linear-to-b from-[#FF7A55] to-[#F32E2E] shadow-[0_4px_10px_rgb(243_46_46/.35)]" />
        {friend ? "立即使用" : "邀请好友助力"}
      </button>
      <img
        src={asset("assets/images/free_prop_finger.png")}
        alt=""
        className="free-prop-points pointer-events-none absolute right-40 -bottom-2 h-47 w-39"
      />
    </>
  );
});

/**
 * Mere ornament, so screen readers pass it over. The right one is the left one turned by 180
 * degrees, which makes the lines on both sides of the heading fade outwards.
 */
const Mark = ({ isRight = false }) => (
  <span className={`flex items-center gap-5 ${isRight ? "rotate-180" : ""}`} aria-hidden="true">
    <span className="h-2 w-18 bg-linear-to-r from-white to-[#E86C55]" />
    <span className="size-8 rotate-45 rounded-2 border border-[#B0250C]" />
  </span>
);

/**
 * The name lies over the lower edge of the picture and is cut short when it is too long. The outer
 * box clips both, which gives the name's strip the same rounded corners.
 */
const Person = ({ avatar, name }: { avatar: string | null; name: string | null }) => (
  <span className="relative size-50 overflow-hidden rounded-6 border border-[#FF7DA2]">
    <VelmoraImage
      source={avatar}
      sourceType={SourceType.NETIMAGE}
      netImageDefaultStyle={NetImageDefaultStyle.USER_AVATAR}
      fit="cover"
      className="size-full"
    />
    <span className="absolute inset-x-0 bottom-0 truncate bg-[#FF7DA2] px-2 text-center text-10 leading-14 text-white">
      {name}
    </span>
  </span>
);

/**
 * The ground lies between the two colours of the page's gradient.
 */
export const PropFreeBinding = { ...binding(PropFreePage, PropFreeLogic), ground: "#F5482F" };
