/*
 * Shows the dialog after a successful sign-in: the sum in a red packet, with pictures that fall
 * and rise around it. showSignInOk() is the only way in; the logic loads this module before it
 * sends the sign-in, then calls it with the money from the reply.
 */
import { useState } from "react";
import { asset } from "@/assets";
import { navigator } from "@/core/navigator";
import { LayerTitle, useLayer } from "@/core/navigator_hooks";
import { CloseButton } from "@/widgets/icon_button";
import { paidInto } from "@/widgets/interviews/interview_texts";
import "./sign_in_ok_dialog.css";

/** Says what the company will pay, in yuan. */
export const showSignInOk = (money: number) => navigator.openDialog(<SignInOkDialog money={money} />);

/**
 * picture("bg_hand") gives the asset assets/images/red_package_bg_hand.png.
 */
const picture = (name: string) => asset(`assets/images/red_package_${name}.png`);

/** From the left: where each hand stands, how large it is, and how it leans. */
const HANDS = [
  "left-8 h-190 -rotate-6",
  "left-98 h-160 rotate-4",
  "right-78 h-150 -scale-x-100 rotate-6",
  "-right-2 h-215 -scale-x-100 rotate-10",
];

/**
 * Falling comes before the packet in the markup and takes no pointer events, so the moving
 * pictures do not catch taps meant for the buttons.
 */
const SignInOkDialog = ({ money }: { money: number }) => {
  const layer = useLayer();
  return (
    <div className="relative flex w-375 flex-col items-center">
      <div className="sign-in-rays" />
      <Falling />
      <div className="sign-in-packet relative flex h-330 w-270 flex-col items-center text-white">
        <img src={picture("square_bg")} alt="" className="absolute size-full" />
        <LayerTitle className="relative mt-92 flex items-baseline gap-4 font-digits font-bold">
          <span className="text-48 leading-60">{money}</span>
          <span className="text-18">元</span>
        </LayerTitle>
        <p className="relative mt-4 text-13 leading-20">企业确认后, {paidInto("可自动转入微信钱包")}</p>
        <button
          type="button"
          className="relative mt-auto mb-26 h-44 w-170 rounded-full bg-linear-to-b from-[#FFF0BE] to-[#FFC25A] text-16 font-semibold text-[#632900] shadow-[0_3px_8px_rgb(120_0_0/.35)]"
          onClick={() => layer.close()}
        >
          开心收下
        </button>
      </div>
      <CloseButton className="mt-14 brightness-0 invert" />
    </div>
  );
};

/** What comes from the screen's edges takes its time, each piece another. */
const Falling = () => {
  // Drawn once per dialog, as a new draw at each rendering would change animations under way. The
  // icons take 1000 to 1500 ms, each hand 1000 to 2000 ms: a draw of 0.5 gives 1250 and 1500.
  const [times] = useState(() => [500, ...HANDS.map(() => 1000)].map((most) => 1000 + Math.random() * most));
  // Index 0 belongs to the icons, so hand 0 uses index 1; the list has one entry more than HANDS.
  const lasts = (index: number) => ({ animationDuration: `${Math.round(times[index]!)}ms` });
  return (
    <div className="pointer-events-none absolute inset-x-0 top-[calc(50%-50*var(--seen))] h-[calc(100*var(--seen))]">
      <img
        src={picture("bg_icons")}
        alt=""
        className="sign-in-falls absolute -top-135 left-10 w-356"
        style={lasts(0)}
      />
      {HANDS.map((place, index) => (
        <div key={place} className="sign-in-rises absolute inset-x-0 -bottom-220 h-220" style={lasts(index + 1)}>
          <img src={picture("bg_hand")} alt="" className={`absolute top-0 ${place}`} />
        </div>
      ))}
    </div>
  );
};
