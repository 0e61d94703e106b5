import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { navigator } from "@/core/navigator";
import { PagedList } from "@/core/paged_list";
import type { CompanyAddressSelfListModelRows } from "@/model/recruit_talent/company_address_self_list_model";
import { CompanyApi } from "@/net/apis/company_api";
import { pageOf } from "@/net/list_reply";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** Where a post is worked: one of the company's addresses. */
export class SelectWorkAddressListLogic implements Logic {
  page!: PageOf<"/job_management/select_work_address_list">;
  readonly addresses = new PagedList<CompanyAddressSelfListModelRows>(
    () => pageOf(CompanyApi.getCompanyAddressSelfList(), ({ rows }) => ({ rows: rows ?? [], last: true })),
    ({ addrId }) => addrId,
  );
  selectedId = 0;

  constructor() {
    makeAutoObservable(this, { page: false, addresses: false }, { autoBind: true });
  }

  onInit() {
    this.selectedId = this.page.args.addrId ?? 0;
  }

  select({ addrId }: CompanyAddressSelfListModelRows) {
    this.selectedId = addrId ?? 0;
  }

  /** Whoever adds an address wants it for the post. */
  async toAddressAdd() {
    if (!(await navigator.open("/job_management/address_add"))) return;
    await this.addresses.restart(); // from the top, where the newest stand
    this.selectedId = Math.max(...this.addresses.rows.map(({ addrId }) => addrId ?? 0), 0) || this.selectedId;
  }

  save() {
    const chosen = this.addresses.rows.find(({ addrId }) => addrId === this.selectedId);
    if (chosen) this.page.close(chosen);
    else VelmoraToast.show("请选择工作地址");
  }
}
