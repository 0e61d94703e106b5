import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_view";

/** What a sign-in service outside the app would answer; neither a code nor an error means that the user refused. */
export interface StandInAnswer {
  code: string | null;
  error?: string;
}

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
    <div className="px-16 pt-18 pb-20">
      <h2 className="mb-6 text-center text-16 font-semibold">{title}</h2>
      {answers.map(([label, hint, answer]) => (
        <button
          key={label}
          type="button"
          className="flex w-full items-center justify-between border-b border-line py-14 text-left last:border-0 reaches-16 presses-row"
          onClick={() => layer.close(answer())}
        >
          <span className="text-15">{label}</span>
          <span className="text-12 text-ink-faint">{hint}</span>
        </button>
      ))}
    </div>
  );
}
