/*
 * Shows people one to a page in a sheet, with a row of dots to jump between them. The page number
 * held here ties the two together: SwipePages reports a swipe through onChanged, a dot sets the
 * number directly, and both are drawn from it again.
 */
import { useState } from "react";
import { LayerTitle } from "@/core/navigator_hooks";
import type { CompanyBossInfo } from "@/model/company_detail_model";
import { SwipePages } from "../tabs/swipe_pages";
import { percentSeen } from "../unit";
import { NetImageDefaultStyle, SourceType, VelmoraImage } from "../velmora_image";
import { BaseBottomWidget } from "./base_bottom_widget";

/** A company's senior staff, one to a page. */
export function CompanyBossPager({ bosses }: { bosses: CompanyBossInfo[] }) {
  // Counts from 0, like the index of the dots, so the sheet opens on the first person.
  const [page, setPage] = useState(0);
  // A long introduction scrolls inside its own page. For that the section and the paragraph need
  // min-h-0, which lets them become smaller than their text; otherwise it could push the dots out
  // of the panel, which cuts off what overflows. A single person gets no dots.
  return (
    <BaseBottomWidget maxHeight={percentSeen(70)}>
      <LayerTitle className="sr-only">公司高管</LayerTitle>
      <SwipePages index={page} onChanged={setPage}>
        {bosses.map((boss, index) => (
          <section key={index} className="flex min-h-0 flex-1 flex-col items-center px-24 pt-30">
            <VelmoraImage
              source={boss.avatar}
              sourceType={SourceType.NETIMAGE}
              netImageDefaultStyle={NetImageDefaultStyle.USER_AVATAR}
              width={54}
              height={54}
              radius={54}
              fit="cover"
            />
            <h3 className="mt-10 text-15">{boss.bossName}</h3>
            <p className="mt-4 text-12 text-ink-faint">{boss.post}</p>
            <p className="mt-20 min-h-0 w-full flex-1 scrolls-y text-15 leading-24 whitespace-pre-wrap text-ink-soft">
              {boss.introduction}
            </p>
          </section>
        ))}
      </SwipePages>
      {bosses.length > 1 && (
        <div className="flex shrink-0 flex-wrap justify-center py-10">
          {bosses.map(({ bossName }, index) => (
            <button
              key={index}
              type="button"
              aria-label={bossName ?? ""}
              aria-current={index === page}
              onClick={() => setPage(index)}
              className={`m-6 size-9 rounded-full transition-colors ${index === page ? "bg-brand" : "bg-[#D8D8D8]"}`}
            />
          ))}
        </div>
      )}
    </BaseBottomWidget>
  );
}
