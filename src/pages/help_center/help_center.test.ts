/*
 * Checks that the tabs of the help centre keep their replies apart, that a failed list can be
 * loaded again, and that a question reaches its page unchanged. The first test wraps the transport
 * to delay or fail single kinds.
 */
import { beforeEach, expect, test } from "vitest";
import { navigator } from "@/core/navigator";
import { HelpCenterModelContents } from "@/model/help_center_model";
import { transport } from "@/platform/network/transport";
import { openLogic, startApp } from "@/testing/app";
import { HelpCenterHomeLogic } from "./help_center_home_logic";

beforeEach(() => {
  startApp();
});

/**
 * The state, then each kind among the rows once: ["ready", 1] says that all rows are of kind 1,
 * and a stray row would add a second number.
 */
const shown = (logic: HelpCenterHomeLogic) => {
  const { state, rows } = logic.questions[logic.currentIndex]!;
  return [state, ...new Set(rows.map(({ typeId }) => typeId))];
};

test("each tab shows its own questions, or that they failed, and can be tried again", async () => {
  const { fetch } = transport;
  // The empty string is the request without a typeId, which the first tab sends before the kinds
  // are known; "4" belongs to the tab at index 3.
  const broken = new Set(["", "4"]);
  transport.fetch = async (request) => {
    const type = new URL(request.url).searchParams.get("typeId") ?? "";
    if (type === "2") await new Promise((resolve) => setTimeout(resolve, 30)); // overtaken by the others
    return broken.has(type) ? Response.json({ code: 500, msg: "维护中" }) : fetch(request);
  };

  const logic = openLogic(HelpCenterHomeLogic);
  const open = (index: number) => {
    logic.currentIndex = index;
    return logic.questions[index]!.refresh();
  };
  await open(0);
  expect(shown(logic)).toEqual(["failed"]);
  broken.delete("");
  await open(0);
  expect(shown(logic)).toEqual(["ready", 1]);
  expect(logic.types).toHaveLength(5);

  // Started first but answered last, so its reply comes in while another tab is open.
  const slow = open(1);
  await open(3);
  expect(shown(logic)).toEqual(["failed"]);
  broken.clear();
  await open(3);
  expect(shown(logic)).toEqual(["ready", 4]);
  logic.currentIndex = 1;
  await slow;
  expect(shown(logic)).toEqual(["ready", 2]);
});

test("a question and its answer reach their page whole", () => {
  const logic = openLogic(HelpCenterHomeLogic);
  // Signs with a meaning in addresses, a line break and a space at the end, all of which careless
  // encoding would change.
  const answer = "100% 免费？\n见 a&b=c#d/中文+空格 ";
  logic.openQuestion(new HelpCenterModelContents({ question: "A&B?", answer }));
  expect(navigator.page?.parameters).toEqual({ type: "帮助与客服", title: "A&B?", content: answer });
});
