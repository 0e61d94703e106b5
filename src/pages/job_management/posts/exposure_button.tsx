import { EventBusController, UpdateOwnPostsEvent } from "@/common/event_model";
import { navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import { unusedCards } from "@/pages/props/unused_cards";
import { VelmoraImage } from "@/widgets/velmora_image";

/** To the exposure cards that the recruiter still has, or to where they are sold. */
const jumpToPropExposure = new Task(
  async () => {
    const hasCard = (await unusedCards("EXPOSURE")).length > 0;
    const done = navigator.open(hasCard ? "/job_management/prop/list" : "/job_management/prop/exposure");
    void done?.then(() => EventBusController.eventBus.fire(new UpdateOwnPostsEvent())); // one may have a card at work now
  },
  { busy: "" },
).run;

/** In the app bar of the recruiter's own posts. */
export const ExposureButton = () => (
  <button
    type="button"
    className="relative mr-4 flex h-28 items-center gap-4 rounded-14 border-[0.5px] border-line bg-white px-10 text-12 text-ink-faint before:absolute before:-inset-8"
    onClick={() => void jumpToPropExposure()}
  >
    <VelmoraImage source="assets/image_recruit/icon_prop_exposure.svg" width={14} height={14} />
    曝光卡
  </button>
);
