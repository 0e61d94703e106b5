import { Radio } from "@base-ui/react/radio";
import { RadioGroup } from "@base-ui/react/radio-group";
import { ChevronDown } from "lucide-react";
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { navigator } from "@/core/navigator";
import type { ProductModel } from "@/model/props/order_models";
import { Fold } from "@/widgets/fold";
import { PartHeading } from "@/widgets/heading";
import { LoadedView } from "@/widgets/loaded_view";
import { AgreementLink } from "@/widgets/web_link";
import { type Amounts, FIRST } from "./amounts";

const SERVICES = 4;

interface AmountsViewProps {
  of: Amounts;
  title?: string;
}

/** The card on which the user chooses how much to recharge, and reads what there is to know about it. */
export const AmountsView = ({ of, title }: AmountsViewProps) => (
  <section className="space-y-16 rounded-12 bg-white p-16">
    {title && <PartHeading>{title}</PartHeading>}
    <div className="flex flex-col">
      <LoadedView of={of.products} isPart waiting={<NoAmounts />}>
        {(products) => (products.length > 0 ? <Choice of={of} products={products} /> : <NoAmounts />)}
      </LoadedView>
    </div>
    <div className="space-y-8">
      <PartHeading>充值说明</PartHeading>
      <p className="text-12 leading-18 text-ink-faint">
        岚豆仅支持固定金额充值，充值后剩余岚豆可继续用于购买道具和服务，详情可查看
        <ExplanationLink />
        付费即表示同意<AgreementLink index={SERVICES}>《汐岚职选增值服务协议》</AgreementLink>
      </p>
    </div>
  </section>
);

const ExplanationLink = () => (
  <button
    type="button"
    className="inline text-[#037AFF] underline"
    onClick={() => navigator.open("/job_management/landou_explainpage")}
  >
    岚豆说明
  </button>
);

const Choice = observer(({ of, products }: { of: Amounts; products: readonly ProductModel[] }) => {
  const more = products.slice(FIRST);
  return (
    <RadioGroup aria-label="充值金额" value={of.chosen?.id ?? null} onValueChange={of.choose}>
      <Grid>{products.slice(0, FIRST).map(toCell)}</Grid>
      {more.length > 0 && (
        <>
          <Fold isOpen={of.isExpanded}>
            <Grid className="pt-12">{more.map(toCell)}</Grid>
          </Fold>
          <Fold isOpen={!of.isExpanded}>
            <button type="button" className={MORE} onClick={of.expand}>
              更多充值金额
              <ChevronDown className="size-16" />
            </button>
          </Fold>
        </>
      )}
    </RadioGroup>
  );
});

const Grid = ({ className = "", children }: { className?: string; children: ReactNode }) => (
  <div className={`grid grid-cols-3 gap-12 ${className}`}>{children}</div>
);

const MORE = "mt-12 flex h-36 w-full items-center justify-center gap-4 rounded-8 bg-ground text-13 text-ink-faint";
const CELL = "flex aspect-3/2 flex-col items-center justify-center rounded-8 border border-[#DEDEDE]";

const toCell = ({ id, price, dou }: ProductModel) => (
  <Radio.Root
    key={id}
    value={id}
    className={`${CELL} cursor-pointer data-checked:border-brand data-checked:bg-[#FFE8E8]`}
  >
    <span className="text-18 font-medium text-brand">{price ?? 0}元</span>
    <span className="text-11 text-ink-soft">{dou ?? 0}岚豆</span>
  </Radio.Root>
);

/** Keeps their place, so that nothing below moves when they come. */
const NoAmounts = () => (
  <>
    <Grid>
      {Array.from({ length: FIRST }, (_, nth) => (
        <span key={nth} className={CELL} />
      ))}
    </Grid>
    <span className={MORE} />
  </>
);
