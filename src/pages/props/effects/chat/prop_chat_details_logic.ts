/*
 * Loads a chat card's effect and, page by page, the people it reached, both by the id of the card
 * in the page's arguments.
 */
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { PagedList } from "@/core/paged_list";
import { granted } from "@/net/api_response";
import { PropApi } from "@/net/apis/prop_api";
import { recordsPageOf } from "@/net/list_reply";

/** With whom a chat card has begun a chat. */
export class PropChatDetailsLogic implements Logic {
  page!: PageOf<"/job_management/prop_chat_details">;
  readonly effect = new Loaded(() => granted(PropApi.propChatEffect(this.id)));
  readonly talents = new PagedList(
    (page) => recordsPageOf(PropApi.getTalkPropData(this.id, page)),
    ({ userId }) => userId,
  );

  private get id() {
    return this.page.args.card.id!;
  }

  /**
   * Chats may have gone on while another page lay on top, so both are fetched again.
   */
  onUncovered() {
    void this.effect.load();
    void this.talents.refreshSilently();
  }
}
