/*
 * Draws the chooser for certificates: a search bar, the kinds, the certificates of the kind shown,
 * and a footer with what is chosen. The components hold no state of their own: they read
 * CertificationListLogic through useLogic, hand taps to its methods and redraw as observers when
 * its selection or index changes.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { DefaultModel } from "@/model/default_model";
import { Chip } from "@/widgets/chip";
import { CategoryColumns } from "@/widgets/groups/category_columns";
import { ChosenFooter } from "@/widgets/groups/chosen_footer";
import { LoadedView } from "@/widgets/loaded_view";
import { EmptyList } from "@/widgets/no_data_widget";
import { Page } from "@/widgets/page";
import { MOST_CERTIFICATES } from "@/widgets/sheets/certificates";
import { VelmoraSearchBar } from "@/widgets/velmora_search_bar";
import { CertificationListLogic } from "./certification_list_logic";

export const CertificationListPage = observer(() => {
  // These methods can be taken off the logic because it is made observable with autoBind;
  // otherwise they would lose their `this`.
  const { list, selectLeftSortIndex, showKind, selectList, onDeleteSelectedSort, onTapSearch, save } =
    useLogic(CertificationListLogic);
  // The key on Certificates mounts the column anew for another kind, so it doesn't keep the scroll
  // position of the one before.
  return (
    <Page
      title="资格证书"
      scrolls={false}
      footer={
        <ChosenFooter
          chosen={selectList}
          most={MOST_CERTIFICATES}
          onRemove={onDeleteSelectedSort}
          confirmText="保存"
          onConfirm={save.run}
        />
      }
    >
      <div className="shrink-0 border-b-[0.5px] border-line px-16 pt-6 pb-12">
        <VelmoraSearchBar readOnly hintText="搜索资格证书" onTapSearch={onTapSearch} />
      </div>
      <LoadedView of={list}>
        {(kinds) =>
          kinds.length === 0 ? (
            <EmptyList />
          ) : (
            <CategoryColumns categories={kinds} index={selectLeftSortIndex} onChanged={showKind}>
              <Certificates key={selectLeftSortIndex} of={kinds[selectLeftSortIndex]} />
            </CategoryColumns>
          )
        }
      </LoadedView>
    </Page>
  );
});

/**
 * Draws nothing when the index has no kind. A certificate with levels looks chosen as soon as one
 * of them is, and a tap on it opens the levels instead of removing it.
 */
const Certificates = observer(({ of: kind }: { of?: DefaultModel }) => {
  const { isChosen, onTapSecondSort } = useLogic(CertificationListLogic);
  return (
    <div className="flex min-w-0 flex-1 flex-col gap-12 scrolls-y p-16">
      {kind?.subList?.map((certificate) => (
        <Chip
          key={certificate.code}
          text={certificate.name}
          isChosen={isChosen(certificate)}
          onTap={() => onTapSecondSort(certificate)}
          className="min-h-44 shrink-0 px-12 py-8 text-13"
        />
      ))}
    </div>
  );
});

export const CertificationListBinding = binding(CertificationListPage, CertificationListLogic);
