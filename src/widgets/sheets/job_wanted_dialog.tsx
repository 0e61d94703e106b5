import { Drawer } from "@base-ui/react/drawer";
import { X } from "lucide-react";
import { observer } from "mobx-react-lite";
import { DictionaryEnum } from "@/common/dictionary_enum";
import { itemsOf } from "@/controller/dictionary_controller";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_view";
import { CloseButton } from "../icon_button";
import { useDictionaries } from "../use_dictionaries";
import { VelmoraImage } from "../velmora_image";
import { SheetPanel } from "./base_bottom_widget";

export const JobWantedDialog = {
  /** Picks a job-search status; hands back its code, also when it is the current one. */
  show: (currentStatus: number): Promise<number | null> =>
    navigator.openSheet(<JobStatusSheet currentStatus={currentStatus} />),
};

const JobStatusSheet = observer(({ currentStatus }: { currentStatus: number }) => {
  const layer = useLayer();
  useDictionaries();
  const statuses = itemsOf(DictionaryEnum.currentJobStatus);
  return (
    <SheetPanel height={400} radius={20} className="px-24">
      <CloseButton className="mt-8 -mr-12 self-end text-ink-faint">
        <X className="size-20" />
      </CloseButton>
      <Drawer.Title className="text-22 font-bold">求职状态</Drawer.Title>
      <p className="mb-20 text-14 text-ink-soft">求职状态会影响你被推荐的频率，以及Boss的决策</p>
      <div className="mb-32 flex-1 scrolls-y">
        {statuses.map(({ code, name }) => {
          const isCurrent = code === currentStatus;
          return (
            <button
              key={code}
              type="button"
              aria-pressed={isCurrent}
              className="flex h-61 w-full items-center gap-12 border-line text-left text-14 not-first:border-t-[0.4px] active:opacity-60"
              onClick={() => layer.close(code ?? 0)}
            >
              <span className={isCurrent ? "text-brand" : ""}>{name}</span>
              {(code === 0 || code === 1) && (
                <span className="rounded-2 bg-brand/20 px-7 py-4 text-11 leading-none text-brand">优先推荐</span>
              )}
              {isCurrent && <VelmoraImage source="assets/images/selected_check.svg" className="ml-auto" />}
            </button>
          );
        })}
      </div>
    </SheetPanel>
  );
});
