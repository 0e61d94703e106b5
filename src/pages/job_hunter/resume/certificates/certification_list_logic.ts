import { makeAutoObservable, observableRef } from "mobx";
import { ResumeController } from "@/controller/resume_controller";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { find } from "@/core/navigator";
import { Task } from "@/core/task";
import { DefaultModel } from "@/model/default_model";
import { granted } from "@/net/api_response";
import { ResumeApi } from "@/net/apis/resume_api";
import { SystemDictApi } from "@/net/apis/system_dict_api";
import { userId } from "@/net/apis/user_api";
import { AppNavigator } from "@/routes/app_navigator";
import { asSeen } from "@/shared/as_seen";
import { choicesOf, MOST_CERTIFICATES, tellMostCertificates } from "@/widgets/sheets/certificates";
import { VelmoraBottomSheet } from "@/widgets/sheets/velmora_bottom_sheet";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** Chooses the certificates of the resume, which keeps their names: kinds hold certificates, and some of these levels. */
export class CertificationListLogic implements Logic {
  page!: PageOf<"/jobhunter/me/certification_list">;
  readonly list = new Loaded(async () => {
    const kinds = (await granted(SystemDictApi.getCertifications())) ?? [];
    this.configLastSelData(kinds);
    return kinds;
  });
  /** The kind whose certificates are shown. */
  selectLeftSortIndex = 0;
  /** As the resume lists them. What is not, or not yet, known by more than its name stays as it is. */
  selectList: readonly DefaultModel[] = [];

  readonly save = new Task(
    async () => {
      const certificate = this.selectList.map(({ name }) => name).join(",");
      await granted(ResumeApi.saveResumeNotes({ certificate, userId: userId() }));
      find(ResumeController).updateResumeCertification(certificate);
      VelmoraToast.show("保存成功");
      this.page.close();
    },
    { busy: "" },
  );

  constructor() {
    makeAutoObservable(this, { page: false, list: false, selectList: observableRef }, { autoBind: true });
  }

  onInit() {
    const names = this.page.args.lastSelect?.split(",").filter(Boolean) ?? [];
    this.selectList = names.map((name) => new DefaultModel({ name }));
  }

  /** Finds the stored names in the tree, each in one place. */
  private configLastSelData(kinds: readonly DefaultModel[]) {
    const free = kinds.flatMap(({ subList }) => subList ?? []).flatMap(choicesOf);
    this.selectList = this.selectList.map((stored) => {
      const at = free.findIndex(({ name }) => name === stored.name);
      return at < 0 ? stored : free.splice(at, 1)[0]!;
    });
  }

  showKind(index: number) {
    this.selectLeftSortIndex = index;
  }

  /** Itself, or one of its levels. */
  isChosen(certificate: DefaultModel): boolean {
    return choicesOf(certificate).some((choice) => this.selectList.includes(choice));
  }

  async onTapSecondSort(certificate: DefaultModel) {
    const levels = certificate.subList ?? [];
    if (levels.length > 0) return this.chooseLevels(levels);
    if (this.isChosen(certificate)) this.onDeleteSelectedSort(certificate);
    else if (this.selectList.length < MOST_CERTIFICATES) this.addSelectedSort(certificate);
    else tellMostCertificates();
  }

  private async chooseLevels(levels: DefaultModel[]) {
    const before = this.selectList.filter((choice) => levels.includes(choice));
    const after = await VelmoraBottomSheet.showCertificationLevel(this.selectList.length, before, levels);
    if (!after) return;
    for (const level of before) if (!after.includes(level)) this.onDeleteSelectedSort(level);
    for (const level of after) if (!before.includes(level)) this.addSelectedSort(level);
  }

  onDeleteSelectedSort(choice: DefaultModel) {
    this.selectList = this.selectList.filter((other) => other !== choice);
  }

  /** Behind the last one of the same certificate, or else of the same kind. */
  private addSelectedSort(choice: DefaultModel) {
    const lastIn = (group: DefaultModel) => this.selectList.findLastIndex((other) => this.above(other).includes(group));
    const last =
      this.above(choice)
        .map(lastIn)
        .find((at) => at >= 0) ?? this.selectList.length - 1;
    this.selectList = this.selectList.toSpliced(last + 1, 0, choice);
  }

  /** The certificate and the kind that something to choose belongs to. */
  private above(choice: DefaultModel): DefaultModel[] {
    for (const kind of this.list.value ?? []) {
      const certificate = kind.subList?.find((one) => choicesOf(one).includes(choice));
      if (certificate) return [certificate, kind];
    }
    return [];
  }

  /** Without the tree there is nothing to search in: after a failure it is asked for again. */
  async onTapSearch() {
    const { value, state, load } = this.list;
    if (state === "failed") return load();
    if (!value) return;
    const found = await AppNavigator.toSearchCertificationPage(this.selectList.length, value);
    if (!found) return;
    // One that was typed has no code, and only its name to know it by.
    const isFound = (one: DefaultModel) =>
      one === found || (found.code === null && asSeen(one.name ?? "") === asSeen(found.name ?? ""));
    if (this.selectList.some(isFound)) VelmoraToast.show("当前资格证书已经存在");
    else this.addSelectedSort(found);
  }
}
