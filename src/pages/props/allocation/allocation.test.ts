import { expect, test } from "vitest";
import { RoleType } from "@/common/role_type";
import { propTypes } from "@/shared/prop_kind";
import { answerOnce, choose, loseAnswer, openLogic, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { PropAllocationLogic } from "./allocate/prop_allocation_logic";
import { PropAllocationListLogic } from "./bundles/prop_allocation_list_logic";
import { PropRecordLogic } from "./records/prop_record_logic";

test("cards are handed out once, though the answer gets lost, and stand in the records", async () => {
  const backend = startApp();
  const { handings } = backend.world.props;
  for (const { id } of handings.look()) handings.delete(id);
  await signIn(backend, "13803160001", RoleType.Recruitment);
  const { bundles } = openLogic(PropAllocationListLogic);
  await bundles.refresh();
  const bundle = bundles.rows.find(({ propType }) => propType === propTypes.CHAT)!;

  const logic = openLogic(PropAllocationLogic, { bundle });
  await logic.submit.run();
  expect(VelmoraToast.text).toBe("请选择分配对象");
  await eventually(() => expect(logic.colleagues.value).toHaveLength(2));
  const [first, second] = logic.colleagues.value!;
  logic.chosen = [first!, second!];
  logic.setNum(second!, bundle.num!);
  await logic.submit.run();
  expect(VelmoraToast.text).toBe(`道具数量不足，剩余${bundle.num}张`);

  logic.setNum(second!, 2);
  logic.leaveOut(second!);
  logic.chosen = [first!, second!];
  loseAnswer("/prop/appAssign");
  await logic.submit.run();
  expect(VelmoraToast.text).toContain("暂不确定是否分配成功");
  expect([logic.page.isOpen, logic.bundle.num]).toEqual([true, bundle.num! - 3]);
  await logic.submit.run();
  expect([logic.page.isOpen, VelmoraToast.text]).toEqual([false, "分配成功"]);

  const log = openLogic(PropRecordLogic);
  await log.records.refresh();
  const users = [
    { user: first!.hrName, num: 1 },
    { user: second!.hrName, num: 2 },
  ];
  expect(log.records.rows).toMatchObject([{ propType: propTypes.CHAT, users }]);
  await choose(log.showPropType.run, { title: "曝光卡", propType: propTypes.EXPOSURE });
  await eventually(() => expect([log.filter.title, log.records.state]).toEqual(["曝光卡", "empty"]));
});

test("what an earlier visit has handed out is told of, whatever this one has tried before", async () => {
  const backend = startApp();
  const { handings } = backend.world.props;
  await signIn(backend, "13803160001", RoleType.Recruitment);
  const { bundles } = openLogic(PropAllocationListLogic);
  await bundles.refresh();
  const before = handings.look().length;
  const visit = async () => {
    const logic = openLogic(PropAllocationLogic, { bundle: bundles.rows[0]! });
    await eventually(() => expect(logic.colleagues.value).toHaveLength(2));
    logic.chosen = logic.colleagues.value!.slice(0, 1);
    return logic;
  };
  loseAnswer("/prop/appAssign");
  const first = await visit();
  await first.submit.run();
  first.page.close();

  const again = await visit();
  again.setNum(again.chosen[0]!, 999);
  await again.submit.run();
  expect(VelmoraToast.text).toContain("道具数量不足");
  again.setNum(again.chosen[0]!, 1);
  await choose(again.submit.run, true); // they want it once more
  expect([VelmoraToast.text, handings.look().length - before]).toEqual(["分配成功", 2]);
});

test("a colleague beyond the first hundred can be chosen too", async () => {
  await signIn(startApp(), "13803160001", RoleType.Recruitment);
  for (const page of [2, 1])
    answerOnce(`propAllocationManager?pageNum=${page}`, () =>
      Response.json({ code: 200, data: { records: [{ userId: page, hrName: `第${page}页` }], pages: 2 } }),
    );
  const { colleagues } = openLogic(PropAllocationLogic);
  await eventually(() => expect(colleagues.value).toMatchObject([{ hrName: "第1页" }, { hrName: "第2页" }]));
});
