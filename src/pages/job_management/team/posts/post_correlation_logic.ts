/*
 * Holds two lists, the company's posts and its work addresses, and opens the pages where an entry
 * is shown, added or changed. When such a page closes again, both lists are fetched anew.
 */
import { makeAutoObservable } from "mobx";
import type { Logic } from "@/core/layer";
import { navigator } from "@/core/navigator";
import { PagedList } from "@/core/paged_list";
import type { CompanyAddressSelfListModelRows } from "@/model/recruit_talent/company_address_self_list_model";
import type { PostManagerModelRecords } from "@/model/recruit_talent/post_manager_model";
import { PublishPostManagerListModelRows } from "@/model/recruit_talent/publish_post_manager_list_model";
import { CompanyApi } from "@/net/apis/company_api";
import { pageOf, recordsPageOf } from "@/net/list_reply";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";

/** The posts and the places of work of the whole company. */
export class PostCorrelationLogic implements Logic {
  readonly posts = new PagedList<PostManagerModelRecords>(
    (page) => recordsPageOf(CompanyApi.getCompanyPostManager(page)),
    ({ publishPostId }) => publishPostId,
  );
  /**
   * The addresses come in a single reply, so it is marked as the last page. Missing rows count as
   * an empty list.
   */
  readonly addresses = new PagedList<CompanyAddressSelfListModelRows>(
    () => pageOf(CompanyApi.getCompanyAddressSelfList(), ({ rows }) => ({ rows: rows ?? [], last: true })),
    ({ addrId }) => addrId,
  );

  constructor() {
    // The list fields are set once and not reassigned, so mobx leaves them alone.
    makeAutoObservable(this, { posts: false, addresses: false }, { autoBind: true });
  }

  /** A post or an address may have been changed above. */
  onUncovered() {
    // Neither refresh is waited for, and the two run side by side.
    void this.posts.refreshSilently();
    void this.addresses.refreshSilently();
  }

  /**
   * The next page takes another model, so one is built from three fields, with `publishPostId` as
   * its `id`.
   */
  toPost({ publishPostId, status, postName }: PostManagerModelRecords) {
    void RecruiterNavigator.toTalentPublishPostInfo(
      new PublishPostManagerListModelRows({ id: publishPostId, status, postName }),
    );
  }
  toNewAddress = () => void navigator.open("/job_management/common/company_address_add");
  toAddress = (address: CompanyAddressSelfListModelRows) =>
    void navigator.open("/job_management/common/company_address_edit", address);
}
