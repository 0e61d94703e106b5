import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_view";
import type { StandInAnswer } from "@/platform/stand_in/stand_ins";
import { Row } from "@/widgets/row";
import { TitledSheet } from "@/widgets/sheets/titled_sheet";

const refused: StandInAnswer = { code: null };

/** Asks the person at the browser to answer for a service that is not there. */
export async function askStandIn(title: string, prefix: string): Promise<StandInAnswer> {
  return (await navigator.openSheet<StandInAnswer>(<StandInSheet title={title} prefix={prefix} />)) ?? refused;
}

function StandInSheet({ title, prefix }: { title: string; prefix: string }) {
  const layer = useLayer();
  const answers: [label: string, hint: string, answer: () => StandInAnswer][] = [
    ["小岚", "固定用户：绑定过手机号后直接登录", () => ({ code: `${prefix}-xiaolan` })],
    ["新用户", "每次都需要绑定手机号", () => ({ code: `${prefix}-${Date.now().toString(36)}` })],
    ["拒绝授权", "", () => refused],
    ["返回错误", "", () => ({ code: null, error: "授权服务暂时不可用" })],
  ];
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
