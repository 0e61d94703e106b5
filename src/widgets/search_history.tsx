/*
 * Draws keywords as wrapping buttons, each of which hands its keyword to onTap. SearchHistory sets
 * a heading and a clear button above them, keeps onClear for itself and passes its other props on
 * to Keywords. With no keywords it shows nothing, not even the heading.
 */
import { IconButton } from "./icon_button";
import { VelmoraImage } from "./velmora_image";

interface KeywordsProps {
  keywords: readonly string[];
  onTap: (keyword: string) => void;
}

/** What somebody has searched for, to be searched for again. */
export const SearchHistory = ({ onClear, ...keywords }: KeywordsProps & { onClear: () => void }) =>
  keywords.keywords.length > 0 && (
    <section className="pb-12">
      <h2 className="flex h-44 items-center justify-between text-16 font-bold">
        历史搜索
        <IconButton label="清空历史搜索" className="-mr-14" onTap={onClear}>
          <VelmoraImage source="assets/images/delete.svg" width={16} height={16} />
        </IconButton>
      </h2>
      <Keywords {...keywords} />
    </section>
  );

/**
 * The keys are positions, so a keyword that occurs twice causes no clash. A long one is cut off at
 * the width of the line.
 */
export const Keywords = ({ keywords, onTap }: KeywordsProps) => (
  <div className="flex flex-wrap gap-12">
    {keywords.map((keyword, index) => (
      <button
        key={index}
        type="button"
        className="h-34 max-w-full min-w-106 truncate rounded-4 bg-ground px-10 text-12"
        onClick={() => onTap(keyword)}
      >
        {keyword}
      </button>
    ))}
  </div>
);
