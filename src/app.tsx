import { navigator } from "@/core/navigator";
import { NavigatorView } from "@/core/navigator_view";
import { LoadingView } from "@/widgets/velmora_loading";
import { ToastView } from "@/widgets/velmora_toast";

/** The phone's screen: the stack of pages, and over it what every page can show. */
export const MyApp = () => (
  <>
    <div className="absolute inset-0 isolate overflow-hidden">
      <NavigatorView navigator={navigator} />
    </div>
    <LoadingView />
    <ToastView />
  </>
);
