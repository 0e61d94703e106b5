import { makeAutoObservable } from "mobx";
import { chooseAvatar } from "@/actions/choose_avatar";
import { saveDetail } from "@/actions/save_detail";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { find } from "@/core/navigator";
import { Task } from "@/core/task";
import { TownTime } from "@/core/town_time";
import type { UserInfo } from "@/model/user_info";
import { type PersonalDetails, UserApi } from "@/net/apis/user_api";
import { AppNavigator } from "@/routes/app_navigator";
import { EditResumeOnlineType, ProfileInfoEditType } from "@/routes/page_modes";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { plainDate } from "@/widgets/wheels/date_choice";
import { dateSelectDialog } from "@/widgets/wheels/date_select_dialog";

/** What a newcomer has to say, in the order in which it is asked for. */
const REQUIRED = [
  ["avatar", "请上传头像"],
  ["nickName", "请填写姓名"],
  ["sex", "请选择性别"],
  ["birthday", "请选择出生年月"],
] as const;

const ADULT = 18;

/** As numbers two days compare even when their year lacks one of them, a 29 February. */
const dateNumber = (date: string) => Number(date.replaceAll("-", ""));

export class PersonalInfoLogic implements Logic {
  page!: PageOf<"/jobhunter/personal_info">;
  private readonly profile = find(ProfileController);
  /** The segment moves under the thumb; a refusal takes it back. */
  private chosenSex: number | null = null;

  /** Every change is saved as soon as it is made. */
  private readonly save = new Task(
    async (_, details: PersonalDetails, takeOver: () => void) => {
      await saveDetail(() => UserApi.updateJobDetails(details), takeOver);
    },
    { busy: "" },
  );

  /** On to the online resume, or to wherever the login goes on. */
  readonly jumpHome = new Task(
    async (_, { isJumpEditOnline = false }: { isJumpEditOnline?: boolean } = {}) => {
      const missing = REQUIRED.find(([field]) => this.isMissing(field));
      if (missing) return VelmoraToast.show(missing[1]);
      if (isJumpEditOnline) void AppNavigator.toEditOnlineResume(EditResumeOnlineType.LOGIN_EDIT);
      else await this.profile.getUserInfo({ isToNextPage: true });
    },
    { busy: "" },
  );

  constructor() {
    makeAutoObservable<this, "profile">(this, { page: false, profile: false }, { autoBind: true });
  }

  onInit() {
    if (!this.isOnboarding) void this.profile.getUserInfo();
  }

  /** A step of the road from the first sign-in to the home shell. */
  get isOnboarding(): boolean {
    return this.page.args.editType === ProfileInfoEditType.LOGIN_ADD;
  }

  get user(): Partial<UserInfo> {
    return this.profile.userInfo ?? {};
  }

  get sex(): number | null {
    return this.chosenSex ?? this.user.sex ?? null;
  }

  isMissing(field: keyof UserInfo): boolean {
    return (this.user[field] ?? "") === "";
  }

  editUserName = () => AppNavigator.toEditNamePage(this.user.nickName ?? null);
  editEmail = () => AppNavigator.toEditEmailPage(this.user.email ?? null);
  editWechat = () => AppNavigator.toEditWechatPage(this.user.wechat ?? null);

  async editAvatar() {
    const avatar = await chooseAvatar(!this.isMissing("avatar"));
    if (avatar) await this.updateUserAvatar(avatar);
  }

  updateUserAvatar(avatar: string) {
    return this.save.run({ avatar }, () => this.profile.updateAvatar(avatar));
  }

  async updateUserSex(sex: number) {
    this.chosenSex = sex;
    await this.save.run({ sex }, () => this.profile.updateSex(sex));
    this.chosenSex = null;
  }

  /** Without a birthday the wheels open on the latest one allowed. */
  async showChooseBirthday() {
    const today = TownTime.now();
    const latest = today.add(-ADULT, "year");
    const chosen = await dateSelectDialog("出生年月", 1, { current: this.user.birthday, dateTime: latest });
    if (!chosen) return;
    const birthday = plainDate(chosen);
    if (dateNumber(birthday) > dateNumber(today.format("YYYY-MM-DD")) - ADULT * 10000)
      return VelmoraToast.show("须年满18周岁");
    await this.save.run({ birthday }, () => this.profile.updateBirthday(birthday));
  }

  async showStartWorkTime() {
    const chosen = await dateSelectDialog("选择时间", 1, { current: this.user.startWorkDate, isVisibleDay: false });
    if (!chosen) return;
    const month = plainDate(chosen);
    if (month > TownTime.now().format("YYYY-MM")) return VelmoraToast.show("参加工作时间不能大于当前时间");
    await this.updateStartWorkTime(month);
  }

  /** An empty text is a fresh graduate's. */
  async updateStartWorkTime(startWorkDate: string) {
    if (startWorkDate === this.user.startWorkDate) return;
    await this.save.run({ startWorkDate }, () => this.profile.updateStartWorkData(startWorkDate));
  }
}
