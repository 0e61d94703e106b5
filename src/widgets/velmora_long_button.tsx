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

/** How a button looks beside the one that goes on: `<VelmoraLongButton {...quietLook} title="取消" />`. */
export const quietLook = { useGradient: false, bgColor: "#F1F1F1", textColor: "var(--color-ink-soft)" };
export const whiteLook = { useGradient: false, bgColor: "white", textColor: "var(--color-ink)" };
/** For something else that leads on. */
export const outlinedLook = {
  useGradient: false,
  bgColor: "transparent",
  textColor: "var(--color-brand)",
  border: "1px solid var(--color-brand)",
};
/** For what is better left alone. */
export const faintLook = {
  useGradient: false,
  bgColor: "transparent",
  textColor: "var(--color-ink-faint)",
  border: "0.5px solid var(--color-line)",
};
/** At the end of a row or a card. */
export const smallLook = { height: 32, radius: 16, fontSize: 13 };

/** Fills its place, unless `className` gives it a width. */
export function VelmoraLongButton({
  title = "",
  enabled = true,
  onPressed,
  fontSize = 16,
  height = 40,
  radius = 6,
  border,
  useGradient = true,
  bgColor = "var(--color-ground)",
  textColor = "white",
  className = "",
}: LongButtonProps) {
  const isRed = useGradient && enabled;
  return (
    <button
      type="button"
      aria-disabled={!enabled}
      // A small one is as easy to meet as any other.
      className={`block shrink-0 fills-width text-center print:hidden ${isRed ? "bg-brand-gradient" : ""} ${height < 40 ? "relative before:absolute before:-inset-6" : ""} ${className}`}
      style={{
        height: unit(height),
        borderRadius: unit(radius),
        fontSize: unit(fontSize),
        border,
        background: isRed ? undefined : enabled ? bgColor : "#DFDFDF",
        color: enabled ? textColor : "var(--color-ink-faint)",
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
