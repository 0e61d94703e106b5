/*
 * Lets the recruiter choose a contact for an interview in a sheet, where contacts can also be
 * deleted or sent on to be edited. The sheet never opens the form itself: it closes with a choice,
 * and `show` then opens the page if something is to be written. What comes back is the contact to
 * use, or null if the caller should keep the one it has.
 */
import { SquarePen } from "lucide-react";
import { makeAutoObservable } from "mobx";
import { observer } from "mobx-react-lite";
import type { Layer } from "@/core/layer";
import { navigator } from "@/core/navigator";
import { useLayer, useLogic } from "@/core/navigator_hooks";
import { PagedList } from "@/core/paged_list";
import { Task } from "@/core/task";
import { RecruitInterviewContactModel } from "@/model/interview/interview_record_model";
import { granted } from "@/net/api_response";
import { InterViewApi } from "@/net/apis/interview_api";
import { wholeList } from "@/net/list_reply";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { IconButton } from "@/widgets/icon_button";
import { PagedListView } from "@/widgets/paged_list_view";
import { Row } from "@/widgets/row";
import { TitledSheet } from "@/widgets/sheets/titled_sheet";
import { outlinedLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** A contact, or one that is yet to be written: a new one, or another version of this. */
type Choice = RecruitInterviewContactModel | { old?: RecruitInterviewContactModel };

export const RecruitInterviewContactBottomView = {
  /** Whom the job seeker is to ask for. A new contact is chosen; one that has changed only if it was before. */
  async show(chosen: number | null = null): Promise<RecruitInterviewContactModel | null> {
    // Resolves with what the sheet was closed with; leaving it without a choice gives nothing to
    // go on with.
    const choice = await navigator.openSheet<Choice>(<ContactSheet />);
    // A real contact is told from a wish to write one by its class, so the rows have to be model
    // instances and not plain objects.
    if (!choice || choice instanceof RecruitInterviewContactModel) return choice;
    const saved = await RecruiterNavigator.toRecruiterInterviewContactPage(choice.old);
    // With contact 7 chosen, editing 7 returns its new version, while editing 9 returns null and 7
    // stays. A new contact has no old version and is returned in either case.
    return !choice.old || choice.old.contactsId === chosen ? saved : null;
  },
};

/** The recruiter's own contacts: one is chosen, others change or go. */
class ContactSheetLogic {
  /**
   * The second type is what the sheet may be closed with, so it has to match what `show` expects.
   */
  page!: Layer<undefined, Choice>;
  readonly contacts = new PagedList<RecruitInterviewContactModel>(
    () => wholeList(InterViewApi.getUserContactList()),
    ({ contactsId }) => contactsId,
  );

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  readonly deleteUserContact = new Task(
    async (ask, contact: RecruitInterviewContactModel) => {
      await ask(granted(InterViewApi.deleteUserContact(contact.contactsId ?? 0)));
      // Compares the objects themselves, which works because the row hands over the very contact
      // that the list holds.
      this.contacts.update((other) => (other === contact ? null : other));
      VelmoraToast.show("删除成功");
    },
    { busy: "" },
  );

  toAddContactPage(old?: RecruitInterviewContactModel) {
    // Without an old contact this asks for a new one. The sheet has to go first, as `show` waits
    // for it before it opens the form.
    this.page.close({ old });
  }
}

const ContactSheet = observer(() => {
  // A plain choice closes the layer directly; only editing, adding and deleting go through the
  // logic.
  const layer = useLayer();
  const { contacts, deleteUserContact, toAddContactPage } = useLogic(ContactSheetLogic);
  return (
    <TitledSheet
      title="选择联系人"
      note="您可填写其它面试联系人的电话，请您保证已获其授权同意，牛人接受面试后可查看该号码"
      isLeft
      height={382}
      className="flex flex-col"
      footer={<VelmoraLongButton title="新增联系人" {...outlinedLook} onPressed={() => toAddContactPage()} />}
    >
      <PagedListView
        list={contacts}
        canRefresh={false}
        emptyWidget={<p className="pt-80 text-center text-13 text-ink-faint">暂无数据</p>}
      >
        {(contact) => (
          <Row className="h-72 gap-4">
            <button type="button" className="min-w-0 flex-1 text-left" onClick={() => layer.close(contact)}>
              <span className="block truncate text-16 font-medium">{contact.name}</span>
              <span className="mt-4 block text-12 text-ink-faint">{contact.phone}</span>
            </button>
            <IconButton label={`编辑${contact.name}`} onTap={() => toAddContactPage(contact)}>
              <SquarePen className="size-16 text-ink-faint" />
            </IconButton>
            <button
              type="button"
              aria-label={`删除${contact.name}`}
              className="h-44 px-8 -mr-8 text-brand"
              onClick={() => deleteUserContact.run(contact)}
            >
              删除
            </button>
          </Row>
        )}
      </PagedListView>
    </TitledSheet>
  );
});
