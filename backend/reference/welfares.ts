/** The benefits a company may offer: "id group name description", in the four groups of the editor: insurance, pay, holidays, allowances. */
const TABLE = `
1 1 五险一金 依法足额缴纳社会保险与住房公积金
2 1 补充医疗保险 门诊、住院均可按比例报销
3 1 意外险 为员工购买商业意外保险
4 1 定期体检 每年一次全面体检
5 2 年终奖 根据公司效益与个人绩效发放
6 2 绩效奖金 多劳多得，按月或按季度发放
7 2 全勤奖 当月全勤即可获得
8 2 股票期权 与核心员工分享成长收益
9 2 加班补助 按规定发放加班工资或安排调休
10 4 包吃 提供工作餐或餐厅
11 4 包住 免费宿舍，配备空调和热水
12 4 餐补 每个工作日发放餐费补贴
13 4 交通补助 每月发放交通补贴
14 4 通讯补助 每月发放通讯补贴
15 4 免费班车 市区与园区之间往返接送
16 4 零食下午茶 饮料零食不间断供应
17 3 带薪年假 入职满一年即可享受
18 3 节日福利 传统节日发放礼品或礼金
19 3 员工旅游 每年组织团建或旅游
20 4 生日福利 生日当月的蛋糕与礼物
21 4 免费培训 岗前培训与技能提升课程
22 3 弹性工作 合理安排自己的工作时间
`;

export interface Welfare {
  id: number;
  label: string;
  /** Storage keys: the app puts the storage's own address before them. */
  iconW: string;
  iconB: string;
  type: number;
  details: string;
}

export const welfares: readonly Welfare[] = TABLE.trim()
  .split("\n")
  .map((line) => {
    const [id = "", type = "", label = "", details = ""] = line.split(" ");
    const icon = (look: string) => `drawn/welfare/${look}${id}.svg`;
    return { id: Number(id), label, iconW: icon("white"), iconB: icon("red"), type: Number(type), details };
  });

/** In the order in which the company has chosen them. */
export const welfaresOf = (ids: readonly number[]) =>
  [...new Set(ids)].flatMap((id) => welfares.find((welfare) => welfare.id === id) ?? []);
