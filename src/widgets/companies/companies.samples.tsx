/*
 * Opens a company's page from a button, filled with sample data. `open` starts the load and opens
 * the page, which reads the same `Loaded` and so changes from waiting to the profile by itself. A
 * panel to pull up lies over it.
 */
import { Loaded } from "@/core/loaded";
import { navigator } from "@/core/navigator";
import { binding } from "@/core/navigator_hooks";
import {
  CompanyAddress,
  CompanyAlbum,
  CompanyBossInfo,
  CompanyBusinessModel,
  CompanyDetailModel,
} from "@/model/company_detail_model";
import { VelmoraLongButton } from "../velmora_long_button";
import { COMPANY_GROUND, CompanyPage } from "./company_page";
import { PullUpPanel } from "./pull_up_panel";

export const title = "公司";

const company = new CompanyDetailModel({
  abbreviation: "凌云大药房",
  financeStage: 2,
  scale: 3,
  workStart: "09:00",
  workEnd: "18:00",
  breakStatusStr: "双休",
  overtimeStr: "偶尔加班",
  introduction: "凌云大药房是燕郊的连锁药房，二十年来为街坊配药、送药、讲解用药，现有十二家门店。".repeat(3),
  address: [new CompanyAddress({ mapDetails: "燕郊大厦3层", lat: "39.98", lon: "116.80" })],
  album: [new CompanyAlbum({ type: 1, url: "/storage/drawn/album/1.svg" })],
  boss: [new CompanyBossInfo({ bossName: "萧浩然", post: "总经理", avatar: "/storage/drawn/avatar/f12.svg" })],
  business: new CompanyBusinessModel({ name: "廊坊凌云大药房有限公司", legalPersonName: "萧浩然" }),
});

/**
 * Made once, outside the component, so each opening shares it. The loader resolves with the object
 * above and asks no server.
 */
const loaded = new Loaded(async () => company);

const Sample = () => (
  <CompanyPage company={loaded} actions={null}>
    <PullUpPanel label="更多" header={<h2 className="p-20 text-16 font-medium">可以拉起来</h2>}>
      <p className="flex-1 bg-ground p-20">这里是更多内容</p>
    </PullUpPanel>
  </CompanyPage>
);

const open = () => {
  // Neither call is awaited, so the page need not wait for the company; until the value is there
  // it shows a spinner.
  void loaded.load();
  void navigator.openPage({ ...binding(Sample), ground: COMPANY_GROUND });
};

export default () => <VelmoraLongButton title="公司主页" onPressed={open} />;
