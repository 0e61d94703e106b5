/*
 * A sample page for the sheets and the company info rows. The constants at the top are made-up
 * data, chosen to show short and long content; samples maps each label to a function that opens
 * one sheet, and SampleButtons gets that map. The default component makes sure the common data
 * service exists, then draws the buttons, the info rows on a dark ground and an image picker.
 */
import { useState } from "react";
import { CommonDataService } from "@/controller/common_data_service";
import { find, navigator, put } from "@/core/navigator";
import { CompanyBossInfo, CompanyDetailModel, CompanyWelfares } from "@/model/company_detail_model";
import { DefaultModel } from "@/model/default_model";
import { showInBrowser } from "../in_browser";
import { ImageMultiWidget } from "../photos/image_multi_widget";
import { SampleButtons } from "../sample_buttons";
import { percentSeen } from "../unit";
import { quietLook, VelmoraLongButton } from "../velmora_long_button";
import { VelmoraToast } from "../velmora_toast";
import { chooseAction } from "./action_sheet";
import { authenticatedAvatarDialog } from "./authenticated_avatar_dialog";
import { camerasAndAlbumsDialog } from "./cameras_and_albums_bottom";
import { companyWorkTimeInfo, getCompanyShortInfo } from "./company_info_widget";
import { chooseRow } from "./row_sheet";
import { TitledSheet } from "./titled_sheet";
import { VelmoraBottomSheet } from "./velmora_bottom_sheet";

export const title = "底部弹层";

/**
 * Codes count from 1, so options("一级", "二级") gives codes 1 and 2.
 */
const options = (...names: string[]) => names.map((name, index) => new DefaultModel({ code: index + 1, name }));

/**
 * The first post has id 0 and so a lowest pay of 0, which makes its row show no pay; the others
 * get 6 to 8 and 12 to 16. The last name is long enough to be cut off.
 */
const positions = ["前端工程师", "餐厅服务员", "仓库管理员（夜班，包吃住，可提供往返班车）"].map((postName, id) => ({
  id,
  postName,
  lowestMoney: id * 6,
  maximumMoney: id * 8,
}));

const welfares = ["五险一金", "带薪年假", "餐饮补贴"].map(
  (label, id) => new CompanyWelfares({ id, label, details: "入职当月起享有", iconB: "" }),
);

/**
 * The text is repeated 1, 9 and 17 times, to show pages from short to long.
 */
const bosses = ["王建国", "李晓兰", "陈一鸣"].map(
  (bossName, index) =>
    new CompanyBossInfo({
      bossName,
      post: "联合创始人",
      introduction: "从业十余年，负责公司的产品与技术。".repeat(8 * index + 1),
    }),
);

/**
 * Newest first: index 0 is the 31st, index 30 the 1st, with single digits padded to two.
 */
const days = Array.from({ length: 31 }, (_, day) => `2026-05-${String(31 - day).padStart(2, "0")}`);

/**
 * The text is repeated to overflow the fixed height, so that title and buttons can be seen staying
 * in place.
 */
const ownContent = (
  <TitledSheet
    title="使用说明"
    height={percentSeen(60)}
    footer={
      <>
        <VelmoraLongButton title="以后再说" {...quietLook} onPressed={navigator.back} />
        <VelmoraLongButton title="我知道了" onPressed={navigator.back} />
      </>
    }
  >
    <p className="leading-24 text-ink-soft">{"标题、关闭和按钮留在原处，中间的内容可以滚动。".repeat(30)}</p>
  </TitledSheet>
);

/**
 * The values are functions, so a sheet opens when its sample is called and not when the module
 * loads.
 */
const samples: Record<string, () => Promise<unknown>> = {
  单选行: () =>
    chooseRow({
      title: "切换维度",
      rows: ["天", "周", "月", "季", "年"],
      isCurrent: (row) => row === "周",
      text: (row) => row,
    }),
  // The current day is at index 19, so RowSheet's first drawing may take 19 + 20 = 39 rows and
  // already holds all 31.
  很多行: () =>
    chooseRow({
      title: "往期日报数据",
      note: "打开时已选的一行在视野中间",
      rows: days,
      isCurrent: (row) => row === "2026-05-12",
      text: (row) => row,
      showCancelIcon: true,
    }),
  操作: () =>
    chooseAction("附件简历", [
      ["rename", "重命名"],
      ["delete", "删除"],
    ]),
  自有内容: () => navigator.openSheet(ownContent),
  不合适: () => VelmoraBottomSheet.showInAppropriate("前端工程师"),
  举报原因: () => VelmoraBottomSheet.showReportPicker(options("虚假职位", "收取费用", "言语骚扰", "与描述不符")),
  // Id 1 marks the second post as the current one.
  职位筛选: () => VelmoraBottomSheet.showPositionFilter(positions, 1),
  地图导航: () =>
    VelmoraBottomSheet.showAvailableMap(
      [
        { kind: "amap", name: "AMap" },
        { kind: "baidu", name: "Baidu" },
      ],
      "廊坊市广阳区新华路",
    ),
  在浏览器中打开: async () => showInBrowser({ title: "这里无法使用麦克风" }),
  // The chosen level is a separate object from the one in the list; the two share code 1.
  证书等级: () => VelmoraBottomSheet.showCertificationLevel(19, options("一级"), options("一级", "二级", "三级")),
  注销账号: () => VelmoraBottomSheet.showRemoveAccountSheet(),
  福利待遇: () =>
    VelmoraBottomSheet.showWelfares(welfares, new CompanyDetailModel({ workStart: "09:00", workEnd: "18:00" })),
  公司高管: () => VelmoraBottomSheet.showCompanyBossInfo(bosses),
  修改头像: () => VelmoraBottomSheet.showEditAvatar(),
  平台头像: authenticatedAvatarDialog,
  // Hands on just the file's name, or null when nothing was taken.
  拍照相册: async () => (await camerasAndAlbumsDialog())?.name ?? null,
};

export default () => {
  // The initializer runs when the component is first mounted and keeps a service that is already
  // there.
  useState(() => find.optional(CommonDataService) ?? put(new CommonDataService())); // brings the dictionaries
  return (
    <div className="flex flex-col gap-10">
      <SampleButtons of={samples} />
      <div className="flex flex-col gap-12 rounded-8 bg-[#474E5C] p-12">
        {getCompanyShortInfo("汐岚科技（廊坊）有限公司", 2, 3, "互联网", {
          nameSize: 18,
          nameColor: "white",
          infoColor: "#C0C0C0",
        })}
        {companyWorkTimeInfo("双休", "偶尔加班", "18:00", "09:00")}
      </div>
      <div className="bg-ground p-10">
        <ImageMultiWidget maxCount={4} onChanged={(addresses) => VelmoraToast.show(`已上传${addresses.length}张`)} />
      </div>
    </div>
  );
};
