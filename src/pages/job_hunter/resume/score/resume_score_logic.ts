import { makeAutoObservable, reaction } from "mobx";
import { EventBusController, HomeTabEvent } from "@/common/event_model";
import { ProfileController } from "@/controller/profile_controller";
import { ResumeController } from "@/controller/resume_controller";
import type { Layer, Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { find, navigator } from "@/core/navigator";
import { int } from "@/core/record";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { UserApi } from "@/net/apis/user_api";
import { AppNavigator } from "@/routes/app_navigator";
import {
  EditEducateExperienceType,
  EditProjectExceptionType,
  EditViewPageType,
  EditWorkExceptionType,
} from "@/routes/page_modes";
import { JobWantedDialog } from "@/widgets/sheets/job_wanted_dialog";
import { PERFECT, updateJobWantedStatus } from "../own_resume";
import { showPerfectScore } from "./perfect_score";

/** Between two numbers while the score is counted up. */
const STEP = 20;

/** From which score on, what stands under the track, and what is said of it. */
export const BANDS = [
  { from: 0, label: "待优化", message: "简历有待优化" },
  { from: 60, label: "一般", message: "简历优化后，推荐工作更加丝滑" },
  { from: 80, label: "中等", message: "简历优化后，BOSS 能更快了解你" },
  { from: PERFECT, label: "完美", message: "您的简历太精彩了，祝您早日找到满意工作" },
];

export interface ResumeScoreModel {
  /** Its name in the server's answer. */
  key: string;
  name: string;
  desc: string;
  /** Leads to where it is filled in. */
  open: () => Promise<unknown> | null;
}

const profile = () => find(ProfileController);

const ITEMS: ResumeScoreModel[] = [
  {
    key: "wxh",
    name: "微信",
    desc: "微信号只有在你与 BOSS 交换的时候才会告知对方。",
    open: () => AppNavigator.toEditWechatPage(profile().userInfo?.wechat ?? null),
  },
  {
    key: "yj",
    name: "邮箱",
    desc: "填写邮箱可在 BOSS 查看在线信息后发送电子邮件。",
    open: () => AppNavigator.toEditEmailPage(profile().userInfo?.email ?? null),
  },
  {
    key: "grys",
    name: "个人优势",
    desc: "填写好的个人优势，可以让 BOSS 快速了解您的优点。",
    open: () =>
      AppNavigator.toEditViewPage(
        EditViewPageType.MY_ADVANTAGE,
        find(ResumeController).resumeNoteModel?.personalStrength ?? null,
      ),
  },
  {
    key: "qzzt",
    name: "求职状态",
    desc: "求职状态可以直观地让BOSS快速了解您的就职情况",
    // None was ever chosen, so that any choice counts.
    open: async () => {
      const code = await JobWantedDialog.show(0);
      if (code !== null) await updateJobWantedStatus(code);
    },
  },
  {
    key: "gzjl",
    name: "工作经历",
    desc: "好的工作经历可以获取招聘者更多的青睐。",
    open: () => AppNavigator.toEditWorkExpPage(null, EditWorkExceptionType.ADD),
  },
  {
    key: "xmjl",
    name: "项目经历",
    desc: "项目经验的丰富可以增加BOSS对您的了解增加对您的肯定",
    open: () => AppNavigator.toEditProjectExpPage(null, EditProjectExceptionType.ADD),
  },
  {
    key: "jyjl",
    name: "教育经历",
    desc: "教育经历可以更直观地让BOSS了解，您受到的教育情况",
    open: () => AppNavigator.toEditEducateExpPage(null, EditEducateExperienceType.ADD),
  },
  {
    key: "fjjl",
    name: "附件简历",
    desc: "上传附件简历可以在面试中，以文档的形式发送给BOSS",
    open: AppNavigator.toResumeManage,
  },
  {
    key: "cjgzsj",
    name: "参加工作时间",
    desc: "可以更直观地让BOSS了解，您参加工作的时间",
    open: () => AppNavigator.toEditProfileInfoPage(),
  },
];

/** How complete the user's resume is, and what is still missing of it. */
export class ResumeScoreLogic implements Logic {
  page!: Layer;
  /** The points of every item, and their sum. */
  readonly points = new Loaded(async () => {
    const points = Object.entries((await granted(UserApi.getResumeSocre())) ?? {});
    return Object.fromEntries(points.map(([key, value]) => [key, int.read(value)]));
  });
  /** What the page shows while it counts up to the score. */
  displayScore = 0;
  /** The number of the count that is shown. */
  counts = 0;
  private countTimer?: ReturnType<typeof setInterval>;

  /** What was filled in is known here as soon as the user is back. */
  readonly onTapItem = new Task(async (ask, item: ResumeScoreModel) => {
    await ask(item.open());
    void this.points.load();
  });

  constructor() {
    makeAutoObservable<this, "countTimer">(this, { page: false, countTimer: false }, { autoBind: true });
  }

  onInit() {
    this.page.whileOpen(
      reaction(() => this.points.value, this.arrive),
      reaction(() => [find(ResumeController).resumeNoteModel, profile().userInfo], this.follow),
      this.stopTimer,
    );
    void this.points.load();
  }

  private arrive() {
    this.startTimer();
    if (this.score === PERFECT && this.isOnTop) void showPerfectScore(this.toJobHunt);
  }

  /** Something may be saved only after its editor has closed. */
  private follow() {
    if (this.isOnTop) void this.points.load();
  }

  private get isOnTop(): boolean {
    return navigator.top === this.page;
  }

  private pointsOf(key: string): number {
    return this.points.value?.[key] ?? 0;
  }

  get score(): number {
    return this.pointsOf("score");
  }

  /** How many items could be better. */
  get yhcount(): number {
    return this.pointsOf("yhcount");
  }

  get listData(): readonly ResumeScoreModel[] {
    return ITEMS.filter(({ key }) => this.pointsOf(key) === 0);
  }

  /** The band of the score, by its place in the table; -1 when the score could not be read. */
  get scoreFlag(): number {
    if (this.points.state === "failed" && !this.points.value) return -1;
    return BANDS.findLastIndex(({ from }) => this.score >= from);
  }

  /** A score that stands there already is not counted again. */
  private startTimer() {
    if (this.displayScore === this.score) return;
    this.stopTimer();
    this.displayScore = 0;
    this.counts += 1;
    this.countTimer = setInterval(this.step, STEP);
  }

  private step() {
    if (this.displayScore < this.score) this.displayScore += 1;
    else this.stopTimer();
  }

  private stopTimer() {
    clearInterval(this.countTimer);
  }

  toJobHunt() {
    EventBusController.eventBus.fire(new HomeTabEvent(0));
    navigator.backTo("/jobhunter/home");
  }
}
