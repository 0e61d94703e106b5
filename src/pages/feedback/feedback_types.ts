/** What feedback can be about; it travels as its place in this list. */
export const feedbackTypes = ["功能体验", "优化建议", "其他反馈"];
