import { beforeEach, expect, test } from "vitest";
import { RoleType } from "@/common/role_type";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { MapAroundDatum } from "@/model/map_around_model";
import { CompanyAddressSelfListModelRows } from "@/model/recruit_talent/company_address_self_list_model";
import { transport } from "@/platform/network/transport";
import { loseAnswer, reach, signIn, startApp } from "@/testing/app";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { AddressFormLogic } from "./address_form/address_form_logic";
import { SelectWorkAddressLogic } from "./select_work_address/select_work_address_logic";
import { SelectWorkAddressListLogic } from "./select_work_address_list/select_work_address_list_logic";

const place = new MapAroundDatum({
  pname: "河北省",
  cityname: "廊坊市",
  adname: "三河市",
  address: "燕郊镇行宫东大街",
  name: "汀禾大厦",
  location: "116.82,39.95",
});
const there = {
  province: "河北省",
  city: "廊坊市",
  district: "三河市",
  street: "燕郊镇行宫东大街",
  mapDetails: "燕郊镇行宫东大街",
  details: "3层301",
  lat: 39.95,
  lon: 116.82,
};

let sent: { path: string; body: object }[];

beforeEach(async () => {
  await signIn(startApp(), "13803160001", RoleType.Recruitment);
  sent = [];
  const { fetch } = transport;
  transport.fetch = async (request) => {
    const path = new URL(request.url).pathname.replace("/vl-api", "");
    if (/address\/(add|update)/.test(path)) sent.push({ path, body: await request.clone().json() });
    return fetch(request);
  };
});

async function pick(form: AddressFormLogic, chosen: MapAroundDatum | null) {
  const picking = form.toSelectWorkAddress();
  (await reach(SelectWorkAddressLogic)).page.close(chosen);
  await picking;
}

const company = () => find(ProfileController).userInfo?.corporationId ?? "";
const edited = new CompanyAddressSelfListModelRows({
  addrId: 7,
  province: "河北省",
  city: "廊坊市",
  district: "固安县",
  street: "新兴街",
  mapDetails: "新兴街",
  details: "1层",
  lat: "39.4",
  lon: "116.3",
  beDefault: 1,
});

test("each form sends the keys of its own", async () => {
  const forms = [
    {
      open: () => navigator.open("/job_management/address_add"),
      path: "/company/address/add",
      body: { corporationId: Number(company()), ...there, community: "" },
    },
    {
      open: () => navigator.open("/job_management/common/company_address_add"),
      path: "/company/address/add",
      body: { corporationId: company(), address: "3层301", ...there, beDefault: 0 },
    },
    {
      open: () => navigator.open("/job_management/common/company_address_edit", edited),
      path: "/company/address/update",
      body: { addrId: 7, corporationId: company(), address: "3层301", ...there, beDefault: 1 },
    },
  ];
  for (const { open, path, body } of forms) {
    void open();
    const form = await reach(AddressFormLogic);
    await pick(form, place);
    form.setDoor("3层301");
    await form.save.run();
    expect(sent.at(-1)).toEqual({ path, body });
    form.page.close();
  }
});

test("an address is complete with its place and its door, and going back from the map changes nothing", async () => {
  void navigator.open("/job_management/address_add");
  const form = await reach(AddressFormLogic);
  await form.save.run();
  expect([VelmoraToast.text, sent]).toEqual(["请输入工作地点", []]);
  await pick(form, place);
  await pick(form, null);
  expect(form.address.mapDetails).toBe(there.mapDetails);
  await form.save.run();
  expect([VelmoraToast.text, sent]).toEqual(["请输入楼层/单元室/门牌号", []]);
});

test("an address is added once, as it was written last, though the answer got lost, and is then chosen", async () => {
  const current = new CompanyAddressSelfListModelRows();
  const chosen = navigator.open("/job_management/select_work_address_list", current);
  const list = await reach(SelectWorkAddressListLogic);
  await list.addresses.refresh();
  const before = list.addresses.rows.length;
  list.save();
  expect([VelmoraToast.text, list.page.isOpen]).toEqual(["请选择工作地址", true]);

  const adding = list.toAddressAdd();
  const form = await reach(AddressFormLogic);
  await pick(form, place);
  form.setDoor("3层301");
  form.setCommunity("行宫村");
  loseAnswer("/company/address/add");
  await form.save.run();
  form.setDoor("3层302");
  await form.save.run();
  await adding;
  expect(list.addresses.rows).toHaveLength(before + 1);
  list.save();
  expect(await chosen).toMatchObject({ details: "3层302", mapDetails: "燕郊镇行宫东大街行宫村" });
});
