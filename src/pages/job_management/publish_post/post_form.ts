import { makeAutoObservable, observableRef } from "mobx";
import { DictionaryEnum, nameOf } from "@/common/dictionary_controller";
import { CommonDataService } from "@/controller/common_data_service";
import { navigator } from "@/core/navigator";
import { TownTime } from "@/core/town_time";
import { KeywordDatum } from "@/model/keyword_model";
import type { PartTimeHours, PostDetails } from "@/model/post_details";
import { JobDatum } from "@/model/post_dicts_model";
import { PostInfoModel } from "@/model/post_info_model";
import type { PublishedPost } from "@/model/published_post";
import { CompanyAddressSelfListModelRows } from "@/model/recruit_talent/company_address_self_list_model";
import { MoneyType, PostType } from "@/shared/codes";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { partsOf } from "@/texts/text_utils";
import { VelmoraUtils } from "@/texts/velmora_utils";
import { dayNamesOf } from "@/widgets/posts/post_texts";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { contactBottomSheetView } from "@/widgets/wheels/contact_bottom_sheet_view";
import { plainDate } from "@/widgets/wheels/date_choice";
import { dateSelectDialog } from "@/widgets/wheels/date_select_dialog";
import { TimeModel } from "@/widgets/wheels/part_time_sheet_view";
import { redEnvelopeSelector } from "@/widgets/wheels/red_envelope_selector";
import { salaryRangeSheetView } from "@/widgets/wheels/salary_range_sheet_view";
import { singleRollerDialog } from "@/widgets/wheels/single_roller_dialog";
import { steps } from "@/widgets/wheels/steps";

/** The whole yuan that a red packet can hold. */
const AMOUNTS = steps(0, 200);

/** Says what has become of a post. */
export const tellPublished = ({ isInReview }: PublishedPost) =>
  VelmoraToast.show(isInReview ? "已提交审核，通过后展示" : "发布成功");

const NO_PAY = { settlementUnit: null, lowestMoney: null, maximumMoney: null };

/**
 * What a recruiter says of a post, be it new or a saved one: the two steps of publishing and the two editors show some of its rows
 * each. `post_choices` and `work_address` hold the pages that the rows open.
 */
export class PostForm {
  /** All that is chosen and typed; the pay is null until there is one. */
  post = new PostInfoModel({ type: PostType.fullTime });
  /** When a part-time post is worked, as the server is sent it. */
  hours: PartTimeHours | null = null;
  /** Where a new post is worked. */
  address = new CompanyAddressSelfListModelRows();

  constructor() {
    makeAutoObservable(this, { hours: observableRef }, { autoBind: true });
  }

  /** Takes over a saved post. */
  load(post: PostInfoModel) {
    const { type, lowestMoney, maximumMoney, workDays, workTimeMode, workTimes } = post;
    this.post = post;
    if (type && !maximumMoney) this.change(NO_PAY);
    if (!type && !(lowestMoney && maximumMoney)) this.change({ lowestMoney: 0, maximumMoney: 0 });
    this.hours = {
      workDays: workDays ?? "",
      workTimeMode: workTimeMode ?? "",
      workTimes:
        workTimes?.map(({ startTime, endTime }) => new TimeModel(startTime ?? "", endTime ?? "").toMap()) ?? null,
    };
  }

  /** A new post as far as it is filled in, to go on with in another run of the app. */
  get written(): string {
    const { post, hours, address } = this;
    return JSON.stringify({ post, hours, address });
  }

  continueFrom(written: unknown) {
    const { post, hours, address } = written as Record<"post" | "hours" | "address", unknown>;
    const [readPost, readAddress] = [PostInfoModel.fromJson(post), CompanyAddressSelfListModelRows.fromJson(address)];
    Object.assign(this, { post: readPost, hours, address: readAddress });
  }

  change(changes: Partial<PostInfoModel>) {
    this.post = this.post.with(changes);
  }

  get isPartTime(): boolean {
    return !!this.post.type;
  }

  get isNew(): boolean {
    return this.post.id === null;
  }

  get pay(): string {
    const { lowestMoney, maximumMoney, type, settlementUnit } = this.post;
    if (lowestMoney === null) return "";
    if (!this.isNew && !type && maximumMoney) return `${lowestMoney}K~${maximumMoney}K`;
    return VelmoraUtils.getExpSalaryString(maximumMoney, lowestMoney, null, { type, settlementUnit });
  }

  get days(): string {
    return dayNamesOf(this.hours?.workDays ?? null);
  }

  get place(): string {
    const { city, district, mapDetails } = this.address;
    return this.isNew ? [city, district, mapDetails].join("") : (this.post.postAddress ?? "");
  }

  /** The first step of a new post is filled in. */
  get isBegun(): boolean {
    const { postName, title, postDuty } = this.post;
    return [postName, title?.trim(), postDuty].every(Boolean);
  }

  /** Every row that the server wants is filled in; hours and last day of a saved post may be missing. */
  get isComplete(): boolean {
    const { experience, background, settlementMethod, endTime, tag, industryNames, title, postDuty } = this.post;
    const rows = [
      title?.trim(),
      postDuty,
      nameOf(experience, DictionaryEnum.experience),
      nameOf(background, DictionaryEnum.education),
      this.pay,
      tag,
      industryNames,
    ];
    if (this.isPartTime) rows.push(nameOf(settlementMethod, DictionaryEnum.settlementMethod));
    if (this.isNew) rows.push(this.place);
    if (this.isNew && this.isPartTime) rows.push(this.days, endTime);
    return rows.every(Boolean);
  }

  /** The post as the server takes it, but for its id and its company. */
  get sent(): PostDetails {
    const { post } = this;
    return {
      background: post.background ?? "",
      experience: post.experience ?? "",
      industryType: post.industry ? 1 : 0,
      industry: post.industry ?? "",
      lowestMoney: post.lowestMoney,
      maximumMoney: post.maximumMoney,
      monthMoney: "",
      postAddress: post.postAddress ?? "",
      postAddressId: post.postAddressId ?? 0,
      tag: post.tag ?? "",
      type: post.type ?? PostType.fullTime,
      postId: post.postId ?? 0,
      postName: post.postName ?? "",
      title: post.title ?? "",
      postDuty: post.postDuty ?? "",
      packetMoney: post.packetMoney ?? 0,
      redPacket: post.redPacket === 1 ? 1 : 0,
      ...(this.isPartTime
        ? {
            settlementMethod: post.settlementMethod ?? "",
            settlementUnit: post.settlementUnit,
            endTime: post.endTime ?? "",
            ...this.hours,
          }
        : { moneyType: post.maximumMoney ? null : MoneyType.negotiable }),
    };
  }

  /** The pay of one kind of work means nothing for the other. */
  chooseType(type: number) {
    if (type !== this.post.type) this.change({ type, ...NO_PAY });
  }

  switchRedPacket(isOn: boolean) {
    this.change({ redPacket: isOn ? 1 : 0 });
  }

  async chooseAmount() {
    const packetMoney = await redEnvelopeSelector(this.post.packetMoney ?? 0, AMOUNTS);
    if (packetMoney !== null) this.change({ packetMoney });
  }

  /** Each category has keywords of its own. */
  async chooseCategory() {
    const chosen = await navigator.open("/job_management/title_of_position");
    if (chosen && chosen.id !== this.post.postId) this.change({ postId: chosen.id, postName: chosen.name, tag: null });
  }

  /** The form has the text while it is being written, as `written` may be needed at any time; who leaves takes it back. */
  async writeDuty() {
    const { postDuty } = this.post;
    const onWritten = (postDuty: string) => this.change({ postDuty });
    const saved = await navigator.open("/job_management/job_description", { duty: postDuty ?? "", onWritten });
    this.change({ postDuty: saved ?? postDuty });
  }

  async chooseExperience() {
    const experience = await choose("请选择经验要求", DictionaryEnum.experience, this.post.experience);
    if (experience !== null) this.change({ experience });
  }

  async chooseEducation() {
    const background = await choose("请选择最低学历", DictionaryEnum.education, this.post.background);
    if (background !== null) this.change({ background });
  }

  /** Each method has units and amounts of its own. */
  async chooseSettlement() {
    const before = this.post.settlementMethod;
    const settlementMethod = await choose("请选择结算方式", DictionaryEnum.settlementMethod, before);
    if (settlementMethod !== null && settlementMethod !== before) this.change({ settlementMethod, ...NO_PAY });
  }

  async choosePay() {
    const { settlementMethod, settlementUnit, lowestMoney, maximumMoney } = this.post;
    if (!this.isPartTime) {
      const chosen = await contactBottomSheetView(lowestMoney ?? 0, maximumMoney ?? 0);
      if (chosen) this.change({ lowestMoney: chosen.lowest, maximumMoney: chosen.highest });
    } else if (settlementMethod === null) VelmoraToast.show("请先选择结算方式");
    else {
      const current = { unitCode: settlementUnit ?? 0, lowest: lowestMoney ?? 0, highest: maximumMoney ?? 0 };
      const chosen = await salaryRangeSheetView(settlementMethod, current);
      if (!chosen) return;
      this.change({ settlementUnit: chosen.unitCode, lowestMoney: chosen.lowest, maximumMoney: chosen.highest });
    }
  }

  async chooseHours() {
    const hours = await navigator.open("/job_management/postManagePartTime", this.hours ?? undefined);
    if (hours) this.hours = hours;
  }

  async chooseKeywords() {
    const { postId, postName, tag } = this.post;
    const chosen = await navigator.open("/job_management/job_keyword", {
      jobDatum: new JobDatum({ id: postId ?? 0, name: postName ?? "" }),
      keywordDatumList: partsOf(tag).map((k) => new KeywordDatum({ k })),
    });
    if (chosen) this.change({ tag: chosen.map(({ k }) => k).join(",") });
  }

  async chooseAddress() {
    const address = await navigator.open("/job_management/select_work_address_list", this.address);
    if (!address) return;
    this.address = address;
    this.change({ postAddressId: address.addrId, postAddress: address.mapDetails });
  }

  /** Begins with a day by which somebody can have been found. */
  async chooseLastDay() {
    const now = TownTime.now();
    const today = DateTimeUtils.getYYYYMMdd(now);
    const before = this.post.endTime ?? "";
    const current = before < today ? now.add(1, "month").format("YYYY-MM-DD") : before;
    const chosen = await dateSelectDialog("请选择招聘截止时间", 2, { current, dateTime: now });
    if (!chosen) return;
    const endTime = plainDate(chosen);
    if (endTime < today) VelmoraToast.show("截止时间不能小于当前时间");
    else this.change({ endTime });
  }

  async chooseIndustries() {
    const lastSelectBusiness = this.post.industry ?? "";
    const chosen = await navigator.open("/job_management/profession_demand", { lastSelectBusiness });
    if (!chosen) return;
    if (chosen.length === 0) return VelmoraToast.show("行业要求不能为空");
    this.change({
      industry: chosen.map(({ id }) => id).join(","),
      industryNames: chosen.map(({ name }) => name).join(","),
    });
  }
}

/** One code of a dictionary, which is waited for. */
async function choose(title: string, dictionary: DictionaryEnum, current: number | null): Promise<number | null> {
  const asker = navigator.top;
  const items = await VelmoraLoading.during(CommonDataService.logic.getDictModelList(dictionary));
  if (!asker?.isOpen) return null; // the user has gone back meanwhile
  if (!items?.length) {
    VelmoraToast.show("加载失败，请稍后再试");
    return null;
  }
  const chosen = await singleRollerDialog(title, items.find(({ code }) => code === current) ?? null, items);
  return chosen?.code ?? null;
}
