import { beforeEach, expect, test } from "vitest";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { AreaInfoModel } from "@/model/area_model";
import { answerOnce, holdAnswer, openLogic, restart, startApp } from "@/testing/app";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { CityListLogic } from "./city_list_logic";

beforeEach(() => {
  startApp();
});

const names = (places: readonly AreaInfoModel[]) => places.map(({ name }) => name).join(" ");
const chosen = (logic: CityListLogic) => names(logic.selectDatas);
const offered = ({ rows }: CityListLogic["streets"]) => rows.flatMap(({ subList }) => subList ?? []);

test("a town and a village become the home area, and are offered again next time", async () => {
  const logic = openLogic(CityListLogic);
  logic.currentIndex = 3;
  expect([logic.currentIndex, VelmoraToast.text]).toEqual([0, "请先选择镇/乡/街道"]);
  expect([logic.settledGroup.py, names(logic.settledGroup.subList ?? [])]).toEqual(["L", "廊坊市"]);

  logic.currentIndex = 2;
  await logic.streets.refresh();
  logic.selectRightModel(offered(logic.streets).find(({ name }) => name === "高楼镇")!);
  logic.currentIndex = 3;
  await logic.villages.refresh();
  logic.selectRightModel(offered(logic.villages).find(({ name }) => name === "大街村")!);
  logic.saveSelectDatas();
  expect(logic.page.isOpen).toBe(false);
  restart();
  expect(names(find(ProfileController).homeSelectArea)).toBe("廊坊市 三河市 高楼镇 大街村");

  const again = openLogic(CityListLogic);
  again.currentIndex = 3;
  again.deleteSelectVillage();
  expect([chosen(again), again.currentIndex]).toEqual(["廊坊市 三河市 高楼镇", 3]);
  again.deleteSelectStreet();
  expect([chosen(again), again.currentIndex]).toEqual(["廊坊市 三河市", 2]);
  again.page.close();
  expect(find(ProfileController).homeSelectArea).toHaveLength(4);
});

test("a town without villages shows none, whatever the town before had or is still to get", async () => {
  const logic = openLogic(CityListLogic);
  logic.currentIndex = 2;
  await logic.streets.refresh();
  const [first, second] = offered(logic.streets) as [AreaInfoModel, AreaInfoModel];
  logic.selectRightModel(first);
  await logic.villages.refresh();
  expect(offered(logic.villages)).not.toEqual([]);

  answerOnce(`id=${second.id}`, () => Response.json({ code: 200, list: [] }));
  const release = holdAnswer(`id=${first.id}`);
  const late = logic.villages.refresh();
  logic.selectRightModel(second);
  await logic.villages.refresh();
  release();
  await late;
  expect([logic.villages.state, offered(logic.villages)]).toEqual(["empty", []]);
});

test("with two levels, a town that was chosen before stays chosen", () => {
  const profile = find(ProfileController);
  const town = new AreaInfoModel({ id: 30899, name: "高楼镇" });
  profile.homeSelectArea = [...profile.homeSelectArea, town];
  const logic = openLogic(CityListLogic, true);
  expect(logic.levelTitles).toEqual(["市", "县/区"]);
  logic.saveSelectDatas();
  expect(names(profile.homeSelectArea)).toBe("廊坊市 三河市 高楼镇");
});
