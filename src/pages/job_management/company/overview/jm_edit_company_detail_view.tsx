/*
 * Lists everything the company's page says, with its present value, its review state and the way
 * to its editor. profileItems turns the loaded details into entries: those with items become
 * folding groups, the others single rows, and both end up in Item. Tapping a row calls the entry's
 * own edit function, so the view knows nothing of the single editors. The rules dialog stands
 * apart from this and needs no loaded data.
 */
import { Lock } from "lucide-react";
import { observer } from "mobx-react-lite";
import { navigator } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { Notice } from "@/widgets/dialogs/notice_dialogs";
import { Heading } from "@/widgets/heading";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { Arrow, Row } from "@/widgets/row";
import { VelmoraExpansionTile } from "@/widgets/velmora_expansion_tile";
import { VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { JMEditCompanyDetailController } from "./jm_edit_company_detail_controller";
import { type ProfileGroup, type ProfileItem, profileItems } from "./profile_items";

export const JMEditCompanyDetailView = observer(() => {
  const { page, details } = useLogic(JMEditCompanyDetailController);
  // The preview is the company page from which this one is opened, so closing is all it takes to
  // see it.
  const preview = (
    <VelmoraLongButton title="预览" height={30} fontSize={14} className="mr-12 w-64" onPressed={() => page.close()} />
  );
  return (
    <Page appBar={{ actions: preview }} className="flex flex-col px-24">
      <Heading title="编辑品牌信息" />
      <p className="pt-6 pb-12 text-13 text-ink-faint">
        请阅读并遵守
        <button type="button" className="text-brand" onClick={showRules}>
          《公司信息填写须知》
        </button>
      </p>
      <LoadedView of={details}>
        {(company) =>
          profileItems(company).map((entry) =>
            "items" in entry ? (
              <Group key={entry.title} group={entry} />
            ) : (
              <Item key={entry.title} item={entry} isAlone />
            ),
          )
        }
      </LoadedView>
    </Page>
  );
});

/**
 * The title counts the items that have a value: six items of which two are empty or null show 4/6.
 * One refused item is enough for the sign in the group's header.
 */
const Group = ({ group: { title, items } }: { group: ProfileGroup }) => (
  <div className="border-b-[0.5px] border-line py-8">
    <VelmoraExpansionTile
      title={
        <span className="font-medium">
          {title} {items.filter(({ value }) => value).length}/{items.length}
        </span>
      }
      trailing={items.some(({ isRefused }) => isRefused) && <ReviewSign>审核失败</ReviewSign>}
      collapsedIconColor="var(--color-ink-faint)"
    >
      {items.map((item) => (
        <Item key={item.title} item={item} />
      ))}
    </VelmoraExpansionTile>
  </div>
);

/**
 * The small coloured remark on a review, shared by group headers and rows so that both look alike.
 */
const ReviewSign = ({ children }: { children: string }) => (
  <span className="shrink-0 text-12 font-normal text-brand">{children}</span>
);

/**
 * One row, used inside a group and, with isAlone, by itself in a larger and bolder form.
 */
const Item = ({ item, isAlone = false }: { item: ProfileItem; isAlone?: boolean }) => {
  const { title, value, hint, isPicture, requested, isRefused, edit } = item;
  // An entry without edit gets no tap handler and shows a lock instead of the arrow. A picture
  // without a value falls back to the text branch, and so to the hint. When a change is requested
  // and an earlier one refused, the pending state wins, since the sign tests requested first.
  return (
    <Row
      onTap={edit}
      line={isAlone ? undefined : ""}
      className={`gap-8 ${isAlone ? "min-h-64 text-16 font-medium" : "min-h-49 text-14 text-ink-soft"}`}
    >
      <span className="mr-auto shrink-0 pr-12">{title}</span>
      {isPicture && value ? (
        VelmoraImage.companyLogo(value, { width: 36, height: 36, radius: 8 })
      ) : (
        <span className="truncate text-13 font-normal text-ink-faint">{value || hint}</span>
      )}
      {(requested || isRefused) && <ReviewSign>{requested ? "审核中" : "审核失败"}</ReviewSign>}
      {edit ? <Arrow /> : <Lock className="size-14 shrink-0 text-ink-faint" strokeWidth={1.6} aria-label="不可修改" />}
    </Row>
  );
};

/**
 * Each sentence is also its list item's key, so no two may be equal.
 */
const RULES = [
  "企业全称以营业执照为准，不能修改。",
  "企业Logo、企业简称和行业经平台审核后生效，变更简称和行业需上传盖章的变更声明。",
  "公司照片、公司视频和高管介绍逐项审核。",
  "其他信息保存后立即向求职者展示，请如实填写。",
];

/**
 * Made for a click handler: void drops the result of opening the dialog, as nothing here waits for
 * it to close.
 */
const showRules = () =>
  void navigator.openDialog(
    <Notice>
      <h2 className="pt-24 text-center text-17 font-semibold">公司信息填写须知</h2>
      <ol className="list-decimal space-y-8 py-20 pr-25 pl-40 text-14 leading-21 text-ink-soft">
        {RULES.map((rule) => (
          <li key={rule}>{rule}</li>
        ))}
      </ol>
    </Notice>,
  );

/**
 * The view comes from this module, so it can take its controller through useLogic under the same
 * class that is bound here.
 */
export const JMEditCompanyDetailBinding = binding(JMEditCompanyDetailView, JMEditCompanyDetailController);
