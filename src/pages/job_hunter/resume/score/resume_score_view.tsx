/*
 * Draws the page for a resume's score: the number and its message over a picture, a track of
 * bands, a strip with the count of open points, and then either one button or a list of items to
 * improve. The parts take no props. Each reads the same ResumeScoreLogic through useLogic and is
 * an observer of its own, so a change redraws the parts that read it and not the whole page. Until
 * points has a value, the message and the strip's text stay out, and LoadedView decides what
 * stands in place of the list.
 */
import { observer } from "mobx-react-lite";
import { asset } from "@/assets";
import { binding, useLogic } from "@/core/navigator_hooks";
import { LoadedView } from "@/widgets/loaded_view";
import { Arrow } from "@/widgets/row";
import { SystemColor, SystemStateBar } from "@/widgets/system_state_bar";
import { VelmoraAppBar } from "@/widgets/velmora_app_bar";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { PERFECT } from "../own_resume";
import { BANDS, ResumeScoreLogic } from "./resume_score_logic";
import "./resume_score.css";

/**
 * The name goes in right after "score", so the caller brings its own underscore: "_bg" gives
 * icon_resume_score_bg.png, and "1" gives icon_resume_score1.png.
 */
const picture = (name: string) => asset(`assets/images/icon_resume_score${name}.png`);

export const ResumeScorePage = () => (
  <SystemStateBar color={SystemColor.white}>
    <div className="flex h-full flex-col bg-ground">
      <header className="relative isolate flex min-h-2/7 shrink-0 flex-col text-white">
        <img src={picture("_bg")} alt="" className="absolute inset-0 -z-1 size-full object-cover" />
        <VelmoraAppBar bgColor="transparent" backColor="white" />
        <Score />
        <Track />
      </header>
      <Strip />
      <main className="flex min-h-0 flex-1 flex-col scrolls-y">
        <Items />
      </main>
    </div>
  </SystemStateBar>
);

/**
 * A negative scoreFlag stands for no band yet. The heading is then invisible but keeps its room,
 * and BANDS[scoreFlag] is undefined, so no message shows. The paragraph has a minimum height for
 * the same reason: the header does not jump when the text arrives. The digits are keyed by counts,
 * so a new value there mounts a fresh span and its entry effect starts over.
 */
const Score = observer(() => {
  const { points, displayScore, counts, scoreFlag } = useLogic(ResumeScoreLogic);
  return (
    <div className="mt-auto text-center text-12">
      <h1 className={scoreFlag < 0 ? "invisible" : ""}>
        <span key={counts} className="drops-in inline-block font-digits text-42 leading-48 tabular-nums">
          {displayScore}
        </span>
        <span className="ml-4">分</span>
      </h1>
      <p className="mt-2 min-h-17">{points.value && BANDS[scoreFlag]?.message}</p>
    </div>
  );
});

/** The four bands in a row; the user's own stands out. */
const Track = observer(() => {
  const { scoreFlag } = useLogic(ResumeScoreLogic);
  // No band follows the last one, so at < scoreFlag can't fill its right half; this flag does.
  const isPerfect = scoreFlag === BANDS.length - 1;
  const bar = (isReached: boolean) => <span className={`h-3 flex-1 ${isReached ? "bg-white/70" : "bg-white/40"}`} />;
  // A dot has three looks: large for the user's band, red for those below it, pale for those
  // above. With a negative scoreFlag all are pale.
  const dot = (at: number) => {
    if (at === scoreFlag) return <span className="size-12 rounded-full border-3 border-[#FFA3A3] bg-brand" />;
    return <span className={`size-8 rounded-full ${at < scoreFlag ? "bg-[#FF6F6A]" : "bg-white/50"}`} />;
  };
  // Each band draws a half bar on either side of its dot, and neighbouring halves read as one
  // line. With scoreFlag at 1, band 0 has both halves filled, band 1 just its left one, and the
  // later bands none.
  return (
    <ol className="mt-24 flex px-24 pb-14 text-12">
      {BANDS.map(({ label }, at) => (
        <li key={label} className="flex-1 text-center" aria-current={at === scoreFlag}>
          <span className="flex h-12 items-center">
            {bar(at <= scoreFlag)}
            {dot(at)}
            {bar(at < scoreFlag || isPerfect)}
          </span>
          <span className={`mt-6 block ${at === scoreFlag ? "" : "text-white/70"}`}>{label}</span>
        </li>
      ))}
    </ol>
  );
});

const Strip = observer(() => {
  const { points, yhcount } = useLogic(ResumeScoreLogic);
  return (
    <div className="flex h-44 shrink-0 items-center gap-10 bg-[#FFE8E8] px-16 text-13 text-brand">
      <span className="relative">
        <img src={picture("1")} alt="" className="size-28" />
        <img src={picture("2")} alt="" className="beats absolute -right-4 -bottom-1 size-16" />
      </span>
      {points.value && `待优化 ${yhcount} 项`}
    </div>
  );
});

/**
 * score and listData are read here, in the observer's own render, so a change of either is tracked
 * although the function below is called by LoadedView. From PERFECT upwards the list gives way to
 * the button. The picture laid over the list ignores the pointer, so that a tap on it reaches the
 * row beneath.
 */
const Items = observer(() => {
  const { points, score, listData, onTapItem, toJobHunt } = useLogic(ResumeScoreLogic);
  return (
    <LoadedView of={points}>
      {() =>
        score >= PERFECT ? (
          <div className="px-24 pt-24">
            <VelmoraLongButton title="去求职" onPressed={toJobHunt} />
          </div>
        ) : (
          <div className="relative flex flex-col gap-10 p-12">
            {listData.map((item) => (
              <button
                key={item.key}
                type="button"
                className="w-full rounded-8 bg-white px-16 py-14 text-left presses-row"
                onClick={() => onTapItem.run(item)}
              >
                <span className="flex items-center text-12 text-brand">
                  <span className="flex-1 text-16 font-bold text-ink">{item.name}</span>
                  去优化
                  <Arrow className="text-brand" />
                </span>
                <span className="mt-8 block text-13 leading-19">{item.desc}</span>
              </button>
            ))}
            <img
              src={picture("_click")}
              alt=""
              className="beats pointer-events-none absolute top-2 right-3 size-24 origin-left"
            />
          </div>
        )
      }
    </LoadedView>
  );
});

export const ResumeScoreBinding = binding(ResumeScorePage, ResumeScoreLogic);
