export const StreetsTab = (_: { industryCode: number }) => null;
