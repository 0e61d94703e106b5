import { VelmoraLongButton } from "./velmora_long_button";
import { VelmoraToast } from "./velmora_toast";

/** For samples of what opens: a button for each, which says what was handed back. */
export const SampleButtons = ({ of }: { of: Record<string, () => unknown> }) => (
  <div className="grid grid-cols-3 gap-10">
    {Object.entries(of).map(([name, open]) => (
      <VelmoraLongButton
        key={name}
        title={name}
        fontSize={14}
        onPressed={async () => {
          const answer = await open();
          if (answer !== undefined) VelmoraToast.show(`结果：${JSON.stringify(answer)}`);
        }}
      />
    ))}
  </div>
);
