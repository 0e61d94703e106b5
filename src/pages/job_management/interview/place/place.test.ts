/*
 * Exercises the choice of an interview place and the entry of its door through the controllers,
 * leaving the views out. The first two tests share open(), which signs in and waits for both lists
 * of places; the third opens the address controller alone, with a place in its arguments. Outcomes
 * are read from page.result, which settles when a controller closes its page, or from page.isOpen
 * when it must not close.
 */
import { expect, test } from "vitest";
import { RoleType } from "@/common/role_type";
import { ChatSendLocationModel } from "@/model/recruit_talent/company_address_self_list_model";
import { choose, openLogic, settled, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { RecruitInterviewAddressController } from "./recruit_interview_address_controller";
import { RecruitInterviewLocationController } from "./recruit_interview_location_controller";

async function open() {
  await signIn(startApp(), "13803160001", RoleType.Recruitment);
  const logic = openLogic(RecruitInterviewLocationController);
  logic.places.open({ latitude: 39.9829, longitude: 117.0783 });
  // Both lists load on their own, so the tests wait for both before they take rows by index.
  await Promise.all([
    logic.companyAddresses.refresh(),
    eventually(() => expect(logic.places.nearby.state).toBe("ready")),
  ]);
  return logic;
}

test("one of the company's addresses comes back whole, unless the map is moved on from it", async () => {
  const logic = await open();
  const { places } = logic;
  const [address] = logic.companyAddresses.rows;
  logic.chooseAddress(address!);
  // Choosing an address also moves the camera onto it, hence the latitude compared as text.
  expect([logic.chosenAddress, String(places.camera.latitude)]).toEqual([address, address!.lat]);

  // 0.003 degrees of latitude is about 330 metres, a move by hand that lets the nearest place take
  // over the selection.
  places.onCameraSettled({ ...places.camera, latitude: places.camera.latitude + 0.003 });
  await eventually(() => expect(places.selected).toBe(places.nearby.rows[0]));
  expect(logic.chosenAddress).toBeNull();

  // The move dropped the address, so it is chosen again; toBe then proves that the very same
  // object comes back, not a copy built from the map.
  logic.chooseAddress(address!);
  await logic.finish.run();
  expect(await logic.page.result).toBe(address);
});

test("a place without coordinates can't be taken; one near the pin brings its name and where it lies", async () => {
  const logic = await open();
  logic.chooseAddress(new ChatSendLocationModel({ mapDetails: "新楼" }));
  await logic.finish.run();
  expect([VelmoraToast.text, logic.page.isOpen]).toEqual(["请选择正确地址", true]);

  const place = logic.places.nearby.rows[1]!;
  logic.places.select(place);
  await logic.finish.run();
  // The location reads longitude first: "117.0783,39.9829" gives lon 117.0783 and lat 39.9829.
  // Going through Number matches the controller, which turns numbers back into text.
  const [lon, lat] = place.location!.split(",").map(Number);
  const { address: mapDetails, name: corporationName } = place;
  expect(await logic.page.result).toMatchObject({ lat: `${lat}`, lon: `${lon}`, mapDetails, corporationName });
});

test("another place forgets the door of the last; without a door nothing is saved", async () => {
  const location = new ChatSendLocationModel({ mapDetails: "国际广场", lat: "39.9", lon: "117", details: "405室" });
  const logic = openLogic(RecruitInterviewAddressController, { location });
  await settled();
  expect([logic.houseNumber, logic.canSave]).toEqual(["405室", true]);
  // The new place has no door of its own, so the old "405室" must not stay with it.
  await choose(logic.toChooseLocation.run, location.with({ mapDetails: "财富中心", details: null }));
  logic.onSave();
  expect([logic.houseNumber, logic.page.isOpen]).toEqual(["", true]);
  logic.houseNumber = "3层";
  logic.onSave();
  expect(await logic.page.result).toMatchObject({ mapDetails: "财富中心", details: "3层" });
});
