/*
 * Shows the shielded companies under a search field, in one of two modes. Normally each row has a
 * button that lets its company go, and the foot leads to adding more; in batch mode the rows are
 * for choosing and the foot holds the buttons for the chosen ones. The state is in
 * ShieldCompanyLogic, which the page, the single row and the bar each get through useLogic, so a
 * row needs no callbacks from the page.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { CorporationModel } from "@/model/corporation_model";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { Row } from "@/widgets/row";
import { quietLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import { VelmoraSearchBar } from "@/widgets/velmora_search_bar";
import { CompanyChoiceBar, CompanyChoiceRow } from "./company_rows";
import { ShieldCompanyLogic } from "./shield_company_logic";

export const ShieldCompanyPage = observer(() => {
  const { showList, companies, keyword, search, batchManager, turnBatchManager, choice, addShieldCompany } =
    useLogic(ShieldCompanyLogic);
  // The number is left out in other states, where the rows would not tell how many there are. It
  // counts all companies, not the found ones, so a search doesn't change it.
  const isKnown = companies.state === "ready" || companies.state === "empty";
  // The key of the list view is "true" for all companies and "false" for found ones. When a search
  // begins or ends, React therefore builds a new view instead of carrying the state of one list
  // over to the other.
  return (
    <Page
      title="屏蔽公司"
      scrolls={false}
      footer={batchManager ? <BatchBar /> : <VelmoraLongButton title="添加屏蔽公司" onPressed={addShieldCompany} />}
    >
      <div className="shrink-0 px-24 pt-4">
        <p className="mb-12 text-12 leading-18 text-ink-soft">
          添加屏蔽公司后，你和这些公司的BOSS，都不会被互相推荐，你的查看行为也不会告知对方。
        </p>
        <VelmoraSearchBar hintText="搜索公司、邮箱后缀" value={keyword} onChange={search} />
        <div className="flex h-44 items-center justify-between text-13">
          <span className="text-ink-soft">
            {isKnown && (
              <>
                手动屏蔽 <span className="text-brand">{companies.rows.length}</span> 家公司
              </>
            )}
          </span>
          <button type="button" className="-mr-12 h-44 px-12 text-brand" onClick={turnBatchManager}>
            {batchManager ? "完成" : "批量管理"}
          </button>
        </div>
      </div>
      <PagedListView key={String(showList === companies)} list={showList} className="px-24">
        {(company) =>
          batchManager ? <CompanyChoiceRow company={company} choice={choice} /> : <ShieldedRow company={company} />
        }
      </PagedListView>
    </Page>
  );
});

/**
 * The button needs an id to send, so a company without one shows its name alone.
 */
const ShieldedRow = observer(({ company: { corporationId: id, corporationName } }: { company: CorporationModel }) => {
  const { removeOnlyOneShield } = useLogic(ShieldCompanyLogic);
  return (
    <Row className="min-h-56 justify-between gap-12">
      <span className="max-w-220 py-8 text-15">{corporationName}</span>
      {id !== null && (
        <button
          type="button"
          aria-label={`解除屏蔽${corporationName ?? ""}`}
          className="relative h-26 shrink-0 rounded-26 border border-brand px-14 text-12 text-brand before:absolute before:-inset-10"
          onClick={() => removeOnlyOneShield(id)}
        >
          解除
        </button>
      )}
    </Row>
  );
});

const BatchBar = observer(() => {
  const { choice, removeAllShield, removeSelectShield } = useLogic(ShieldCompanyLogic);
  // The two buttons differ in what they take: with one chosen among three shown, the first asks
  // about all three, the second about that one.
  return (
    <CompanyChoiceBar title="全选所有公司" choice={choice}>
      <VelmoraLongButton title="清空所有公司" {...quietLook} onPressed={removeAllShield} />
      <VelmoraLongButton title="解除屏蔽已选公司" onPressed={removeSelectShield} />
    </CompanyChoiceBar>
  );
});

export const ShieldCompanyBinding = binding(ShieldCompanyPage, ShieldCompanyLogic);
