/**
 * Draws a small still picture of the feed as SVG, hidden from screen readers. Each entry of POSTS
 * places one card and sets the widths of its title and pay bars. Cards are 72 high and 82 apart,
 * which leaves gaps of 10; the last ends at 368, just inside the screen's edge at 372. Pay bars
 * are aligned to the right: a width of 34 starts at 193 - 34 = 159. The box with the tabs comes
 * after the clipped group, so it can stand out past the screen on both sides.
 */
const POSTS = [
  { top: 132, title: 74, pay: 34 },
  { top: 214, title: 92, pay: 40 },
  { top: 296, title: 64, pay: 30 },
];

/** The feed in small: its tabs are the expectations, below them the posts that match the chosen one. */
export const FeedPicture = ({ className }: { className: string }) => (
  <svg viewBox="0 0 269 378" className={className} aria-hidden="true">
    <defs>
      <linearGradient id="feed-header">
        <stop stopColor="#F32E2E" />
        <stop offset="1" stopColor="#FF7979" />
      </linearGradient>
      <clipPath id="feed-screen">
        <rect x="20" y="6" width="229" height="366" rx="22" />
      </clipPath>
    </defs>
    <g clipPath="url(#feed-screen)">
      <rect width="269" height="378" fill="#F5F5F5" />
      <rect width="269" height="118" fill="url(#feed-header)" />
      <rect x="36" y="30" width="197" height="20" rx="10" fill="white" opacity="0.25" />
      {POSTS.map(({ top, title, pay }) => (
        <g key={top} transform={`translate(32 ${top})`}>
          <rect width="205" height="72" rx="8" fill="white" />
          <rect x="12" y="13" width={title} height="9" rx="4.5" fill="#666666" />
          <rect x={193 - pay} y="13" width={pay} height="9" rx="4.5" fill="#F42F2F" />
          <rect x="12" y="31" width="120" height="6" rx="3" fill="#DDDDDD" />
          <circle cx="19" cy="54" r="7" fill="#FFD9D9" />
          <rect x="32" y="51" width="60" height="6" rx="3" fill="#DDDDDD" />
        </g>
      ))}
    </g>
    <rect x="20" y="6" width="229" height="366" rx="22" fill="none" stroke="#E3E3E3" strokeWidth="2" />
    <rect x="6" y="62" width="257" height="42" rx="10" fill="white" stroke="#F42F2F" strokeDasharray="4 3" />
    <g fill="#999999" fontSize="13">
      <text x="27" y="88" fill="#F42F2F" fontSize="16" fontWeight="600">
        产品经理
      </text>
      <text x="109" y="88">
        交互设计
      </text>
      <text x="177" y="88">
        运营(兼职)
      </text>
    </g>
  </svg>
);
