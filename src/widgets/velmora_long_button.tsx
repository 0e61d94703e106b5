import { unit } from "./unit";

interface LongButtonProps {
  title?: string;
  enabled?: boolean;
  /** Runs on every tap, also while the button is greyed: its owner says then what is missing. */
  onPressed?: () => void;
  fontSize?: number;
  height?: number;
  radius?: number;
  border?: string;
  useGradient?: boolean;
  bgColor?: string;
  textColor?: string;
  className?: string;
}

/** How a button looks beside the one that goes on. */
export const quietLook = { useGradient: false, bgColor: "#F1F1F1", textColor: "#666666" };
export const whiteLook = { useGradient: false, bgColor: "white", textColor: "#333333" };

export function VelmoraLongButton({
  title = "",
  enabled = true,
  onPressed,
  fontSize = 16,
  height = 40,
  radius = 6,
  border,
  useGradient = true,
  bgColor = "#F5F5F5",
  textColor = "white",
  className = "",
}: LongButtonProps) {
  const fill = useGradient ? "linear-gradient(90deg, #F32E2E, #FF7979)" : bgColor;
  return (
    <button
      type="button"
      aria-disabled={!enabled}
      className={`block w-full shrink-0 text-center ${className}`}
      style={{
        height: unit(height),
        borderRadius: unit(radius),
        fontSize: unit(fontSize),
        border,
        background: enabled ? fill : "#DFDFDF",
        color: enabled ? textColor : "#999999",
      }}
      onClick={() => onPressed?.()}
    >
      {title}
    </button>
  );
}

/** The bar that confirms a sheet. */
export const ConfirmButtonView = ({
  text,
  enabled = true,
  onTap,
}: {
  text: string;
  enabled?: boolean;
  onTap: () => void;
}) => (
  <button
    type="button"
    aria-disabled={!enabled}
    className={`h-40 w-full rounded-6 bg-brand-gradient text-16 font-bold text-white ${enabled ? "" : "opacity-50"}`}
    onClick={() => onTap()}
  >
    {text}
  </button>
);

export const CancelButtonView = ({ text, onTap }: { text: string; onTap: () => void }) => (
  <button type="button" className="h-40 w-full rounded-8 bg-ground text-15" onClick={() => onTap()}>
    {text}
  </button>
);
