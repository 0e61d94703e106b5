export const TownsTab = (_: { industryCode: number }) => null;
