/*
 * Fills the screen while the app starts, and offers buttons when the start can't go on by itself.
 * The logic's "way" decides: null shows only the picture, "consent" a button to agree, "reload"
 * one to try again and one to log in anew.
 */
import { observer } from "mobx-react-lite";
import { asset } from "@/assets";
import { binding, useLogic } from "@/core/navigator_hooks";
import { homeSnapshot } from "@/platform/device/home_snapshot";
import { SplashLogic } from "./splash_logic";

const button = "h-40 w-full rounded-full text-15";

export const SplashPage = observer(() => {
  const logic = useLogic(SplashLogic);
  // A real DOM node, not a React element, so it is put in by append, which moves the node itself.
  // Once there is a way, the launch picture replaces it behind the buttons.
  const { element } = homeSnapshot;
  return (
    <div className="relative h-full">
      {element && !logic.way ? (
        <div ref={(place) => place?.append(element)} />
      ) : (
        <img
          src={asset("assets/images/launch.png")}
          alt="汐岚职选"
          className="size-full bg-(image:--launch) object-cover"
        />
      )}
      {logic.way && (
        <div className="absolute inset-x-60 bottom-60 animate-rise space-y-12">
          <button
            type="button"
            className={`${button} bg-white font-semibold text-brand`}
            onClick={logic.way === "consent" ? logic.askConsent : logic.toPage}
          >
            {logic.way === "consent" ? "阅读并同意" : "重新加载"}
          </button>
          {logic.way === "reload" && (
            <button type="button" className={`${button} text-white`} onClick={logic.toLogin}>
              重新登录
            </button>
          )}
        </div>
      )}
    </div>
  );
});

export const SplashBinding = binding(SplashPage, SplashLogic);
