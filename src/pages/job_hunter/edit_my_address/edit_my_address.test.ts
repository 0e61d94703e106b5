/*
 * Tests that an address is saved once, that the save is announced, and that it copes with a closed
 * page or a refusal. Before each test the network is wrapped to record the bodies sent to SAVE and
 * a listener counts the events, so each test starts from an empty list and zero.
 */
import { beforeEach, expect, test } from "vitest";
import { EventBusController, UpdateMyAddressEvent } from "@/common/event_model";
import { transport } from "@/platform/network/transport";
import { answerOnce, holdAnswer, openLogic, settled, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { EditMyAddressLogic } from "./edit_my_address_logic";

const SAVE = "/user/jobUserAddress/save";

let saved: object[];
let events: number;

beforeEach(async () => {
  await signIn(startApp());
  saved = [];
  events = 0;
  const { fetch } = transport;
  transport.fetch = async (request) => {
    // A body can be read only once, so a clone is read here and the request itself goes on intact.
    if (request.url.endsWith(SAVE)) saved.push(await request.clone().json());
    return fetch(request);
  };
  return EventBusController.eventBus.on(UpdateMyAddressEvent, () => events++);
});

/** At a place given as the page's argument, with what is near it. */
async function open() {
  const logic = openLogic(EditMyAddressLogic, "117.0783,39.9829");
  await eventually(() => expect(logic.places.nearby.state).toBe("ready"));
  return logic;
}

test("a double tap saves the selected place once, and the open post hears of it", async () => {
  const { places, saveAddress, page } = await open();
  const { cityname, adname, pname, address, location } = places.selected!;
  // location has the longitude first, as in 117.0783,39.9829.
  const [lon, lat] = location!.split(",").map(Number);
  await Promise.all([saveAddress.run(), saveAddress.run()]);
  await saveAddress.run(); // the second tap came after a quick answer
  await settled();
  const place = { city: cityname, district: adname, province: pname, details: address, lat, lon };
  expect(saved).toEqual([{ id: null, street: null, ...place }]);
  expect([events, VelmoraToast.text, page.isOpen]).toEqual([1, "", true]);
  // Another place is not the saved one, so this save goes out.
  places.select(places.nearby.rows[1]!);
  await saveAddress.run();
  expect(saved).toHaveLength(2);
});

test("the post hears of it also when the user has gone back meanwhile", async () => {
  const logic = await open();
  const release = holdAnswer(SAVE);
  const saving = logic.saveAddress.run();
  await settled();
  // Closed while the answer is held back, so the event has to be fired after the page is gone.
  logic.page.close();
  release();
  await saving;
  await settled();
  expect(events).toBe(1);
});

test("a refusal is told and can be tried again", async () => {
  const { saveAddress } = await open();
  answerOnce(SAVE, () => Response.json({ code: 500, msg: "系统繁忙" }));
  await saveAddress.run();
  expect([VelmoraToast.text, events]).toEqual(["系统繁忙", 0]);
  // The refusal left nothing marked as saved, so the same place is sent again.
  await saveAddress.run();
  await settled();
  expect(events).toBe(1);
});
