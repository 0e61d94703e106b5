import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { EventBusController, UnreadMsgNumEvent } from "@/common/event_model";
import { navigator } from "@/core/navigator";
import { binding } from "@/core/navigator_hooks";
import { eventually } from "@/testing/eventually";
import { openPage, still } from "@/testing/phone";
import { TabPages, TabRow, Tabs } from "../tabs/tabs";
import { MeFrame, MeHead } from "./me_frame";

test("the counters are asked for whenever the tab comes to sight or something arrives; what stands on the head has its own taps", async () => {
  const ask = vi.fn(async () => {});
  const taps: string[] = [];
  const head = (
    <MeHead avatar={null} name="谢安琪" onTap={() => taps.push("head")}>
      <button type="button" className="relative" onClick={() => taps.push("score")}>
        简历评分
      </button>
    </MeHead>
  );
  const Me = () => (
    <MeFrame head={head} counters={[]} onRefresh={ask}>
      {null}
    </MeFrame>
  );
  await openPage(
    binding(() => (
      <Tabs>
        <TabRow titles={["消息", "我的"]} />
        <TabPages>
          <p>没有消息</p>
          <Me />
        </TabPages>
      </Tabs>
    )),
  );
  const choose = (name: string) => page.getByRole("tab", { name }).click();
  const isAsked = (times: number) => eventually(() => expect(ask).toHaveBeenCalledTimes(times));
  await isAsked(0);
  await choose("我的");
  await isAsked(1);
  await choose("消息");
  await choose("我的");
  await isAsked(2);
  void navigator.openPage(binding(() => <p>收藏</p>));
  await still();
  navigator.back();
  await still();
  await isAsked(3);
  EventBusController.eventBus.fire(new UnreadMsgNumEvent(1));
  await isAsked(4);

  await page.getByText("简历评分").click();
  await page.getByText("谢安琪").click({ position: { x: 150, y: 0 }, force: true });
  expect(taps).toEqual(["score", "head"]);
});
