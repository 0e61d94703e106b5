const PLACES = ["0%", "20%", "40%", "60%", "80%", "100%"];

/** A line for each mark of the scale, spread over the box that they stand in. */
export const DashedLines = ({ upright = false }) => (
  <svg
    className="pointer-events-none absolute inset-0 size-full overflow-visible"
    stroke="#979797"
    strokeOpacity={0.6}
    strokeWidth={0.4}
    strokeDasharray="4"
    aria-hidden="true"
  >
    {PLACES.map((at) =>
      upright ? <line key={at} x1={at} x2={at} y2="100%" /> : <line key={at} y1={at} y2={at} x2="100%" />,
    )}
  </svg>
);
