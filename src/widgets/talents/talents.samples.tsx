/*
 * Shows the cards of this folder with made-up talents in their differing states, the waiting
 * cards, and a button that runs the questions about an unsuitable talent and shows the answer in a
 * toast. The card callbacks do nothing.
 */
import { VelmoraLongButton } from "../velmora_long_button";
import { VelmoraToast } from "../velmora_toast";
import { ComingTalents } from "./coming_talents";
import { showImproperReason } from "./improper_reason";
import { KnownTalentCard, TalentCard } from "./talent_card";

export const title = "人才";

const talent = {
  avatar: "/storage/drawn/avatar/f12.svg",
  nickName: "谢安琪",
  sex: 1,
  online: true,
  startWorkDate: "2011-07",
  maxBackground: 5,
  workExperienceList: [{ corporationName: "三河朝露餐饮管理有限公司", postName: "工业设计", tag: "量房,SketchUp" }],
  personalStrength: "具备团队管理经验，善于带新人；学习能力强，对新事物保持好奇。",
  isFirstChat: true,
};
/**
 * The overrides must follow the spread, or the first talent's values would win. Being offline
 * takes away the badge, and `isFirstChat` changes the label of the chat button.
 */
const newcomer = {
  ...talent,
  avatar: null,
  nickName: "吕宁",
  sex: 0,
  online: false,
  startWorkDate: "",
  isFirstChat: false,
};
const nothing = { onTap: () => {}, onChat: () => {}, onInappropriate: () => {} };

/**
 * The second card goes without jobs, wish, tags and strengths, to show what stands in for them.
 * The waiting cards are placed absolutely, so they need the `relative` box around them; its height
 * of 200 cuts off all but the first, which ends at 14 + 188 = 202.
 */
export default () => (
  <div className="-mx-16 flex flex-col gap-14 bg-ground px-17 py-14">
    <TalentCard
      talent={talent}
      wish={{ postName: "家具设计", lowestMoney: 10, maximumMoney: 15 }}
      tags="量房,SketchUp"
      footer="查看了您的职位"
      {...nothing}
    />
    <TalentCard talent={{ ...newcomer, workExperienceList: null, personalStrength: null }} wish={null} {...nothing} />
    <KnownTalentCard talent={{ ...talent, birthday: "1990-03" }} onTap={() => {}} />
    <div className="relative h-200">
      <ComingTalents />
    </div>
    <VelmoraLongButton title="不合适的原因" onPressed={async () => VelmoraToast.show(await showImproperReason())} />
  </div>
);
