export const TrendTab = (_: { industryCode: number }) => null;
