import { type CardKind, cardKinds, type PropKind, propTypes } from "@/shared/prop_kind";

interface PropTexts {
  title: string;
  line: string;
  unit: string;
}

/** What each kind of prop is called, and what it does. */
export const propTexts: Record<PropKind, PropTexts> = {
  REFRESH: { title: "简历刷新", line: "刷新后简历优先展示，曝光翻倍", unit: "次" },
  CHAT: { title: "搜索畅聊卡", line: "精准搜索，畅聊平台多个人才", unit: "张" },
  EXPOSURE: { title: "曝光卡", line: "短时间内获得多次平台曝光推流", unit: "张" },
};

/** Of a recruiter's card. */
export const cardKind = ({ propType }: { propType: number | null }): CardKind =>
  cardKinds.find((kind) => propTypes[kind] === propType) ?? "EXPOSURE";
