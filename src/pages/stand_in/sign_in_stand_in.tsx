/*
 * Lets a person choose what an authorization service would answer. Each exported function builds a
 * list of answers, the sheet shows them as rows, and a tap closes it with the answer made at that
 * moment. Leaving the sheet counts as a refusal.
 */
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_hooks";
import type { StandInAnswer } from "@/platform/stand_in/stand_ins";
import { Row } from "@/widgets/row";
import { TitledSheet } from "@/widgets/sheets/titled_sheet";

const refused: StandInAnswer = { code: null };

/**
 * The answers are functions so that a code with the time in it is made at the tap, not when the
 * list is built.
 */
type Answers = readonly (readonly [label: string, hint: string, answer: () => StandInAnswer])[];

const refusals: Answers = [
  ["拒绝授权", "", () => refused],
  ["返回错误", "", () => ({ code: null, error: "授权服务暂时不可用" })],
];

/** Asks the person at the browser to answer for a service that is not there. */
const ask = async (title: string, answers: Answers): Promise<StandInAnswer> =>
  (await navigator.openSheet<StandInAnswer>(<StandInSheet title={title} answers={answers} />)) ?? refused;

/**
 * With the prefix "apple-ok" the first row gives "apple-ok-xiaolan" each time, while the second
 * ends in the current milliseconds in base 36, so a later tap gives another code.
 */
export const askStandIn = (title: string, prefix: string) =>
  ask(title, [
    ["小岚", "固定用户：绑定过手机号后直接登录", () => ({ code: `${prefix}-xiaolan` })],
    ["新用户", "每次都需要绑定手机号", () => ({ code: `${prefix}-${Date.now().toString(36)}` })],
    ...refusals,
  ]);

export const askToAllow = () =>
  ask("微信授权（模拟）", [
    ["允许", "付款前确认微信账号", () => ({ code: `wx-pay-${Date.now().toString(36)}` })],
    ...refusals,
  ]);

function StandInSheet({ title, answers }: { title: string; answers: Answers }) {
  const layer = useLayer();
  return (
    <TitledSheet title={title} className="pb-20">
      {answers.map(([label, hint, answer]) => (
        <Row key={label} onTap={() => layer.close(answer())} className="justify-between py-14">
          <span className="text-15">{label}</span>
          <span className="text-12 text-ink-faint">{hint}</span>
        </Row>
      ))}
    </TitledSheet>
  );
}
