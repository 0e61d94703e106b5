import { configure } from "mobx";
import { createRoot } from "react-dom/client";
import { MyApp } from "./app";
import { fetchDrawings } from "./assets";
import { Config } from "./config";
import { takeFiles } from "./core/given_files";
import { navigator } from "./core/navigator";
import { offerWhenSeenAgain } from "./new_version";
import { keptApp } from "./platform/device/kept_app";
import { keyboard } from "./platform/device/keyboard";
import { storageIsOpen } from "./preload";
import { guardClicks } from "./widgets/taps/click_guard";
import { followEnlargement } from "./widgets/taps/enlarged_page";
import { guardLayoutShifts } from "./widgets/taps/layout_shifts";
import { tapBesideFlungLists } from "./widgets/taps/momentum_scroll";
import { followMouse } from "./widgets/taps/mouse";
import { showPresses } from "./widgets/taps/press_feedback";

configure({ enforceActions: "never" });

showPresses();
followMouse();
guardClicks();
guardLayoutShifts();
tapBesideFlungLists();
keyboard.follow();
followEnlargement();
takeFiles();

// The page stays as it is when its view is edited, although that file also says which logics belong to it.
if (import.meta.env.DEV)
  Object.assign(window, {
    __getReactRefreshIgnoredExports: () => ({ includes: (name: string) => name.endsWith("Binding") }),
  });

const start = () => createRoot(document.getElementById("phone") as HTMLElement).render(<MyApp />);

void storageIsOpen.then(() => Config.init(start));
setTimeout(() => {
  navigator.preload("/jobhunter/home"); // whoever signs in right now goes there
  void fetchDrawings();
}, 3000); // the first screen comes first

if (import.meta.env.PROD) {
  setTimeout(keptApp.keep, 10_000); // whoever has come for the first time uses the line themselves until then
  offerWhenSeenAgain();
}
