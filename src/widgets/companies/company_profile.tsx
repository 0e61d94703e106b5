/*
 * Draws a company's profile as a scrolling column of blocks, all fed from one
 * `CompanyDetailModel`. `CompanyProfile` itself leaves out introduction, album and bosses when
 * they are empty, and `WorkTimeAndWelfares` decides on its own, while addresses and business data
 * keep their place and say when nothing is known. Taps lead to sheets through
 * `VelmoraBottomSheet`, to pages through `AppNavigator`, and for single album items and the map
 * through `company_places`.
 */
import type { ReactNode } from "react";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import type { CompanyDetailModel } from "@/model/company_detail_model";
import type { CompanyModel, CompanyTradeInfo } from "@/model/company_model";
import { AppNavigator } from "@/routes/app_navigator";
import { AlbumType } from "@/shared/codes";
import { FoldedText } from "@/widgets/folded_text";
import { Arrow } from "@/widgets/row";
import { companyWorkTimeInfo, getCompanyShortInfo } from "@/widgets/sheets/company_info_widget";
import { VelmoraBottomSheet } from "@/widgets/sheets/velmora_bottom_sheet";
import { SourceType, VelmoraImage } from "@/widgets/velmora_image";
import { albumPreview, showAlbumItem, showOnMap } from "./company_places";

interface BlockProps {
  company: CompanyDetailModel;
}

/** What a company says of itself. Blocks without anything to show are left out. */
export const CompanyProfile = ({ company }: BlockProps) => (
  <div className="min-h-0 flex-1 scrolls-y pb-130 text-white">
    <CompanyName company={{ ...company, name: company.abbreviation }} />
    <div className="animate-rise space-y-24">
      <WorkTimeAndWelfares company={company} />
      <Addresses company={company} />
      {company.introduction && (
        <Block title="公司介绍">
          <div className="px-20 text-13">
            <FoldedText text={company.introduction} />
          </div>
        </Block>
      )}
      {!!company.album?.length && <Album company={company} />}
      {!!company.boss?.length && <Bosses company={company} />}
      <Business company={company} />
    </div>
  </div>
);

interface BlockFrameProps {
  title: string;
  /** What leads on from here. */
  more?: string;
  /**
   * Has an effect only together with `more`, since without that text no button is drawn.
   */
  onMore?: () => void;
  children: ReactNode;
}

/**
 * To the finger the button is larger than its text: the `before` layer reaches out on every side
 * and still belongs to the button. It is placed against the button by `relative`; without that it
 * would spread over some outer box.
 */
const Block = ({ title, more, onMore, children }: BlockFrameProps) => (
  <section>
    <div className="mb-12 flex h-22 items-center justify-between px-20">
      <h2 className="text-16 font-medium">{title}</h2>
      {more && (
        <button
          type="button"
          className="relative flex items-center text-12 before:absolute before:-inset-12"
          onClick={onMore}
        >
          {more}
          <Arrow className="text-white" />
        </button>
      )}
    </div>
    {children}
  </section>
);

/** Goes on beyond the edges of the screen. */
const SidewaysList = ({ children }: { children: ReactNode }) => (
  <div className="flex gap-10 scrolls-x px-20">{children}</div>
);

/** What a list tells of a company. */
export type KnownCompany = Pick<CompanyModel, "name" | "financeStage" | "scale" | "logo"> & {
  /**
   * Asks for the trade's name alone, so a caller needs no whole `CompanyTradeInfo`; null leaves
   * the trade out.
   */
  tradeInfo: Pick<CompanyTradeInfo, "cname"> | null;
};

/**
 * Drawn at the head of the profile, where the abbreviation is passed as `name`, and by
 * `CompanyPage` while the company is still loading, with what a list knew. In the second case no
 * white container surrounds it, which is why it sets its own text colour and padding.
 */
export const CompanyName = ({ company }: { company: KnownCompany }) => {
  const { name, financeStage, scale, tradeInfo, logo } = company;
  return (
    <div className="flex items-center justify-between gap-16 px-20 pt-12 pb-24 text-white">
      {getCompanyShortInfo(name ?? "", financeStage, scale, tradeInfo?.cname ?? null, {
        corporationNameWeight: 600,
        nameSize: 24,
        nameColor: "white",
        infoColor: "#D5D6DB",
        spaceSize: 6,
      })}
      {VelmoraImage.companyLogo(logo, { width: 30, height: 30, radius: 6 })}
    </div>
  );
};

/**
 * The line of times and the row of welfares are two ways into the same sheet. Either can stand
 * alone: with times but no welfares only the line is drawn, and the other way round.
 */
const WorkTimeAndWelfares = ({ company }: BlockProps) => {
  const { breakStatusStr, overtimeStr, workEnd, workStart, welfares } = company;
  // Gets the whole list, although the row shows just the first five. With times alone the sheet
  // opens with an empty list.
  const showWelfares = () => void VelmoraBottomSheet.showWelfares(welfares ?? [], company);
  // Null and an empty text both count as nothing, and one filled field is enough: a company with
  // only `workStart` still gets its line.
  const hasTimes = [breakStatusStr, overtimeStr, workEnd, workStart].some(Boolean);
  // Returns before the wrapper is drawn, as an empty one would still take its share of the spacing
  // between the blocks.
  if (!hasTimes && !welfares?.length) return null;
  // All the welfares lie in one button, so a tap on any of them opens the full list. The host is
  // put before an icon only if there is a path; otherwise the empty value goes to `VelmoraImage`
  // as it is, not as an address that ends in "null".
  return (
    <div className="space-y-16">
      {hasTimes && (
        <button
          type="button"
          className="relative flex w-full items-center gap-8 px-20 text-left before:absolute before:inset-x-0 before:-inset-y-10"
          onClick={showWelfares}
        >
          <span className="min-w-0 flex-1">{companyWorkTimeInfo(breakStatusStr, overtimeStr, workEnd, workStart)}</span>
          <Arrow className="text-white" />
        </button>
      )}
      {!!welfares?.length && (
        <SidewaysList>
          <button type="button" aria-label="员工福利" className="flex shrink-0 gap-10 pr-20" onClick={showWelfares}>
            {welfares.slice(0, 5).map(({ id, iconW, label }) => (
              <span
                key={id}
                className="flex h-40 max-w-130 items-center gap-6 rounded-6 border-[0.5px] border-white/40 px-10 text-left text-12 leading-15"
              >
                <VelmoraImage
                  source={iconW && `${EnvConfig.current.ossHost}/${iconW}`}
                  sourceType={SourceType.NETIMAGE}
                  width={18}
                  height={18}
                />
                <span className="line-clamp-2">{label}</span>
              </span>
            ))}
          </button>
        </SidewaysList>
      )}
    </div>
  );
};

/**
 * Keeps its title without an address too, and then shows a text in place of the address and its
 * button.
 */
const Addresses = ({ company }: BlockProps) => {
  // Only the first address is shown. A missing list and an empty one both give undefined here.
  const address = company.address?.[0];
  return (
    <Block title="公司地址">
      {address ? (
        <div className="flex items-center justify-between gap-20 px-20 text-13">
          <span className="line-clamp-2">{address.mapDetails}</span>
          <button
            type="button"
            className="relative flex h-28 shrink-0 items-center gap-4 rounded-28 bg-white/15 px-12 text-12 before:absolute before:-inset-8"
            onClick={() => showOnMap(address, company)}
          >
            <VelmoraImage source="assets/images/address_nav.svg" width={12} height={12} />
            导航
          </button>
        </div>
      ) : (
        <p className="px-20 text-13 text-[#B5B7C0]">暂无位置信息</p>
      )}
    </Block>
  );
};

const Album = ({ company }: BlockProps) => {
  // The album page gets every item, while the strip below is limited to the preview. A tap on a
  // tile opens that one item alone.
  const toAlbum = () => void AppNavigator.toCompanyAlbumPage(company.album ?? []);
  // Tile and label depend on the type twice over: a video gets a thumbnail source and the play
  // sign, and what else `albumPreview` lets through is a picture. Three videos and four pictures
  // thus give five tiles, two with the sign and three without.
  return (
    <Block title="公司相册" more="查看全部" onMore={toAlbum}>
      <SidewaysList>
        {albumPreview(company).map((item, index) => (
          <button
            key={index}
            type="button"
            aria-label={item.type === AlbumType.video ? "播放视频" : "查看图片"}
            className="relative flex shrink-0"
            onClick={() => showAlbumItem(item)}
          >
            <VelmoraImage
              source={item.url}
              sourceType={item.type === AlbumType.video ? SourceType.VIDEO_THUBNAI : SourceType.NETIMAGE}
              width={224}
              height={137}
              radius={8}
              fit="cover"
              className="bg-white/10"
            />
            {item.type === AlbumType.video && (
              <span className="absolute inset-0 flex items-center justify-center">
                <VelmoraImage source="assets/images/video_play.svg" width={36} height={36} />
              </span>
            )}
          </button>
        ))}
      </SidewaysList>
    </Block>
  );
};

/**
 * Relies on `CompanyProfile`, which draws it only for a list with entries. The `!` below merely
 * quiets the type checker: with null, `map` would throw.
 */
const Bosses = ({ company }: BlockProps) => {
  // Takes the whole list and not the person tapped, so each portrait opens the same sheet.
  const showBosses = () => void VelmoraBottomSheet.showCompanyBossInfo(company.boss ?? []);
  return (
    <Block title="公司高管">
      <SidewaysList>
        {company.boss!.map(({ avatar, bossName, post }, index) => (
          <button
            key={index}
            type="button"
            className="flex h-100 w-76 shrink-0 flex-col items-center"
            onClick={showBosses}
          >
            {VelmoraImage.userAvatar(avatar, { width: 50, height: 50 })}
            <span className="mt-8 max-w-full truncate text-13">{bossName}</span>
            <span className="max-w-full truncate text-11 text-[#B5B7C0]">{post}</span>
          </button>
        ))}
      </SidewaysList>
    </Block>
  );
};

const Business = ({ company }: BlockProps) => {
  // A company without an id still leads on, with 0 in its place.
  const toBusiness = () => void AppNavigator.toBusinessDetail(company.corporationId ?? 0);
  // `name` is the company's own here, unlike the heading of the profile, which shows the
  // abbreviation.
  const { name, business, licenceCheckedAt } = company;
  // The keys are the captions on the screen, and the rows appear in the order written here, which
  // JavaScript keeps for such keys. The two records are never mixed: if `business` is there but
  // has no name, that row is left out and not filled from `name`.
  const facts = business
    ? {
        公司全称: business.name,
        法定代表人: business.legalPersonName,
        注册资本: business.regCapital,
        成立日期: business.estiblishTime,
        经营状态: business.regStatus,
        统一信用代码: business.creditCode,
      }
    : {
        公司全称: name,
        营业执照: licenceCheckedAt && `已审核（${licenceCheckedAt}）`,
        工商登记: "暂无信息",
      };
  // A row without content is skipped. With neither `business` nor a checked licence, 公司全称 and 工商登记
  // remain, and without a name only the latter. Each pair sits in a `contents` box, which takes no
  // part in the layout, so that captions and texts line up in the two columns of the grid.
  return (
    <Block title="工商信息" more="企业详情" onMore={toBusiness}>
      <dl className="grid grid-cols-[auto_1fr] gap-x-24 gap-y-10 px-20 text-13">
        {Object.entries(facts).map(
          ([title, content]) =>
            content && (
              <div key={title} className="contents">
                <dt className="text-[#B5B7C0]">{title}</dt>
                <dd className="truncate">{content}</dd>
              </div>
            ),
        )}
      </dl>
    </Block>
  );
};
