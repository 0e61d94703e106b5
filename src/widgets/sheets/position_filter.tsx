import { Drawer } from "@base-ui/react/drawer";
import { Check } from "lucide-react";
import { useLayer } from "@/core/navigator_view";
import { BaseBottomWidget } from "./base_bottom_widget";

/** A post of the recruiter's, as far as its row shows it. */
export interface Position {
  id: number | null;
  postName: string | null;
  lowestMoney: number | null;
  maximumMoney: number | null;
}

export function PositionFilter({ positions, currentId }: { positions: Position[]; currentId: number | null }) {
  const layer = useLayer();
  return (
    <BaseBottomWidget className="px-24 pt-20">
      <Drawer.Title className="text-center text-18 font-bold">职位筛选</Drawer.Title>
      <div className="mt-8 min-h-0 flex-1 scrolls-y">
        {positions.map((position) => {
          const isCurrent = position.id === currentId;
          const { postName, lowestMoney, maximumMoney } = position;
          return (
            <button
              key={position.id}
              type="button"
              aria-pressed={isCurrent}
              className={`flex min-h-56 w-full items-center gap-8 border-b border-ground text-left text-16 ${isCurrent ? "text-brand" : ""}`}
              onClick={() => layer.close(position)}
            >
              <span className="min-w-0 truncate">{postName}</span>
              {!!lowestMoney && (
                <span className="shrink-0">{maximumMoney ? `${lowestMoney}-${maximumMoney}K` : `${lowestMoney}K`}</span>
              )}
              {isCurrent && <Check className="ml-auto size-24 shrink-0" />}
            </button>
          );
        })}
      </div>
    </BaseBottomWidget>
  );
}
