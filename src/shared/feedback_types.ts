/** What feedback can be about; its code is stored. */
export const feedbackTypes = [
  { code: 0, name: "功能体验" },
  { code: 1, name: "优化建议" },
  { code: 2, name: "其他反馈" },
] as const;

export const feedbackType = (code: number | null) => feedbackTypes.find((type) => type.code === code);
