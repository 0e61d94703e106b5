/*
 * Draws the parts of a post's page: head with pay and basic facts, terms of part-time work,
 * description and company row. The parts keep no state of their own; they take a post, get its
 * texts from the helpers in post_texts and the dictionary, and leave taps to the caller. Those
 * wrapped in observer redraw when observable fields they read change, while the plain ones rely on
 * their parent to draw them again.
 */
import { observer } from "mobx-react-lite";
import { DictionaryEnum, nameOf } from "@/common/dictionary_controller";
import type { PostInfoModel } from "@/model/post_info_model";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { partsOf } from "@/texts/text_utils";
import { PartHeading } from "../heading";
import { Arrow, Row } from "../row";
import { getCompanyShortInfo } from "../sheets/company_info_widget";
import { VelmoraImage } from "../velmora_image";
import { DutyText } from "./duty_text";
import { cityOf, salaryOf, settlementOf, workTimesOf } from "./post_texts";
import { RedEnvelope } from "./red_envelope";

// What a post's page shows of it, to whom it is offered and to whom it belongs.

interface PartProps {
  post: PostInfoModel;
}

/**
 * Ready texts instead of a post, so that the head can be drawn without a model; null stands for a
 * text that is missing.
 */
interface HeadProps {
  title: string | null;
  pay: string;
  place: string | null;
  experience: string | null;
  education: string | null;
}

/**
 * An empty place is left out together with its icon, whereas experience and education keep their
 * icons even without a text. Fact lets only the first in the row shrink, so without a place it is
 * the experience that is cut short when space runs out.
 */
export const PostHead = ({ title, pay, place, experience, education }: HeadProps) => (
  <>
    <div className="flex items-start gap-16 pt-12">
      <h2 className="line-clamp-2 min-w-0 flex-1 text-22 leading-[1.36] font-medium">{title}</h2>
      <span className="shrink-0 text-16 leading-30 font-medium text-brand">{pay}</span>
    </div>
    <div className="mt-14 flex min-h-17 justify-between gap-12 text-12">
      {place && <Fact icon="anchor">{place}</Fact>}
      <Fact icon="experience_year">{experience}</Fact>
      <Fact icon="edu_bg_icon">{education}</Fact>
    </div>
  </>
);

/**
 * The post's fields are read here and not in PostHead, so it is this observer that follows them.
 * The line about the red envelope needs redPacket to be exactly 1. A packetMoney of null leaves
 * out only the sum: 20 gives "¥20" before the sentence, and 0 would still be shown as "¥0".
 */
export const PostBasics = observer(({ post }: PartProps) => (
  <section>
    <PostHead
      title={post.title}
      pay={salaryOf(post)}
      place={cityOf(post)}
      experience={nameOf(post.experience, DictionaryEnum.experience)}
      education={nameOf(post.background, DictionaryEnum.education)}
    />
    {post.redPacket === 1 && (
      <p className="mt-14 flex items-center gap-6 rounded-3 bg-[#F8D6D6]/50 px-10 py-6 text-12 text-brand">
        <RedEnvelope />
        <span>
          {post.packetMoney !== null && (
            <>
              <span className="font-medium">¥</span>
              <span className="font-semibold">{post.packetMoney}</span>{" "}
            </>
          )}
          面试签到后可获得现金红包
        </span>
      </p>
    )}
  </section>
));

/** The place comes first, and gives way to the others. */
const Fact = ({ icon, children }: { icon: string; children: string | null }) => (
  <span className="flex min-w-0 items-center gap-5 not-first:shrink-0">
    <VelmoraImage source={`assets/images/${icon}.svg`} width={15} height={15} />
    <span className="truncate">{children}</span>
  </span>
);

/** Of a part-time post: when one works, how one is paid, and until when one may apply. */
export const PartTimeTerms = observer(({ post, title, days }: PartProps & { title: string; days: string }) => (
  <section className="mt-20 flex flex-col gap-3 text-14">
    <PartHeading>{title}</PartHeading>
    <p className="mt-6">工作日期：{days}</p>
    <p className="flex">
      <span className="shrink-0">工作时间：</span>
      <span className="flex flex-wrap gap-x-10">
        {workTimesOf(post).map((period, at) => (
          <span key={at}>{period}</span>
        ))}
      </span>
    </p>
    <p>结算方式：{settlementOf(post)}</p>
    {post.endTime && <p>截止招聘：{DateTimeUtils.getYYYYMMddWithSlash(post.endTime)}</p>}
  </section>
));

/**
 * A missing note or tag leaves no empty paragraph behind, but the duty is drawn even when it is
 * null, as an empty text. The tags are keyed by position, so a tag that occurs twice does no harm.
 */
export const PostDescription = ({ post, note }: PartProps & { note?: string }) => (
  <section className="mt-20">
    <PartHeading>职位详情</PartHeading>
    {note && <p className="mt-9 text-12 text-ink-faint">{note}</p>}
    {post.tag && (
      <p className="mt-12 flex flex-wrap gap-x-15 gap-y-8">
        {partsOf(post.tag).map((tag, at) => (
          <span key={at} className="rounded-2 bg-[#ECECEC] px-8 py-3 text-12 text-ink-soft">
            {tag}
          </span>
        ))}
      </p>
    )}
    <div className="mt-12 text-14 text-ink-soft select-text">
      <DutyText text={post.postDuty ?? ""} />
    </div>
  </section>
);

const LINES = "border-y-[0.5px] border-line";

/**
 * Both line and className replace their defaults and are not added to them: a caller that passes
 * its own className must bring the margins and padding too.
 */
interface CompanyProps extends PartProps {
  onTap: () => void;
  line?: string;
  className?: string;
}

/**
 * A missing company name becomes an empty text, while the other facts are handed on as they are,
 * null included.
 */
export const PostCompany = ({ post, onTap, line = LINES, className = "my-20 py-20" }: CompanyProps) => {
  const { logo, corporationName, financeStage, scale, tradeName } = post;
  return (
    <Row onTap={onTap} line={line} className={className}>
      {VelmoraImage.companyLogo(logo, { width: 50, height: 50, radius: 2 })}
      <span className="min-w-0 flex-1 px-12">
        {getCompanyShortInfo(corporationName ?? "", financeStage, scale, tradeName)}
      </span>
      <Arrow />
    </Row>
  );
};
