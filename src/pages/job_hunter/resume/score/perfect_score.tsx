/*
 * Builds the dialog shown for a full resume score. showPerfectScore opens it on the navigator, and
 * the button calls the function that the caller passed in. The dialog does not close itself, so
 * that function has to leave it, as toJobHunt does by going back to the home page.
 */
import { asset } from "@/assets";
import { navigator } from "@/core/navigator";
import { LayerTitle } from "@/core/navigator_hooks";
import "./resume_score.css";

/**
 * For "1" this gives the asset icon_resume_score_dialog1.png.
 */
const picture = (name: string) => asset(`assets/images/icon_resume_score_dialog${name}.png`);

/** Celebrates a resume that lacks nothing; the only way on is to the posts. */
export const showPerfectScore = (toJobHunt: () => void) =>
  navigator.openDialog(<PerfectScore onTap={toJobHunt} />, { dismissible: false });

/**
 * The pictures overlap and carry no z-index, so their order in the markup decides which lies on
 * top: the last one is drawn over the white panel.
 */
const PerfectScore = ({ onTap }: { onTap: () => void }) => (
  <div className="relative h-352 w-300">
    <img src={picture("1")} alt="" className="absolute size-full" />
    <img src={picture("2")} alt="" className="beats absolute -top-54 left-60 size-180" />
    <img src={picture("4")} alt="" className="absolute top-26 left-44 size-18" />
    <img src={picture("4")} alt="" className="absolute top-16 right-36 size-32" />
    <div className="absolute inset-x-16 top-104 bottom-16 flex flex-col items-center justify-end rounded-16 bg-white px-24 pb-22 text-center">
      <LayerTitle className="text-16 leading-26 font-medium text-balance">
        您的简历完善得太好了，祝您早日找到满意工作
      </LayerTitle>
      <button type="button" aria-label="去求职" className="mt-24" onClick={() => onTap()}>
        <img src={picture("5")} alt="" className="h-46 w-212" />
      </button>
    </div>
    <img src={picture("3")} alt="" className="absolute -top-20 left-80 w-140" />
  </div>
);
