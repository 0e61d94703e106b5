import type { ReactNode } from "react";
import type { SearchResultModel } from "@/model/search_result_model";
import { Row } from "./row";
import { VelmoraImage } from "./velmora_image";

/** A found name with the part that was searched for. */
export const Marked = ({ hit: { before, matched, after } }: { hit: SearchResultModel<unknown> }) => (
  <>
    {before}
    <mark className="bg-transparent text-[#F43636]">{matched}</mark>
    {after}
  </>
);

/** Around what was found for an earlier text: until there is an answer to the one of now, nobody takes it by mistake. */
export const Hits = ({ areOld, children }: { areOld: boolean; children: ReactNode }) => (
  <div inert={areOld} className={areOld ? "opacity-50 transition-opacity delay-300" : ""}>
    {children}
  </div>
);

interface Props<T> {
  hits: readonly SearchResultModel<T>[];
  onTap: (hit: SearchResultModel<T>) => void;
  /** Stands at the end of a row. */
  badge?: (item: T) => ReactNode;
}

/** What was found while typing, the searched part of each name marked. */
export const SearchHits = <T,>({ hits, onTap, badge }: Props<T>) =>
  hits.map((hit, index) => (
    <Row key={index} onTap={() => onTap(hit)} margin={16} className="min-h-44 py-8">
      <VelmoraImage source="assets/images/search.svg" width={14} height={14} />
      <span className="mx-10 line-clamp-2 min-w-0 flex-1">
        <Marked hit={hit} />
      </span>
      {badge?.(hit.item)}
    </Row>
  ));

/** Names that may be meant by what is typed above them. */
export const NamesFound = <T,>({ hits, onTap }: Omit<Props<T>, "badge">) =>
  hits.map((hit, index) => (
    <Row key={index} line="border-b border-ground" className="min-h-54 py-12 text-16" onTap={() => onTap(hit)}>
      <span>
        <Marked hit={hit} />
      </span>
    </Row>
  ));
