export interface Opinion {
  id: number;
  userId: number;
  type: number;
  opinionText: string;
  /** Addresses joined by commas; null without pictures. */
  pictureUrl: string | null;
  phoneNumber: string;
  createTime: string;
  updateTime: string;
  response: string | null;
  responseTime: string | null;
  /** The moment behind `createTime`. */
  at: number;
}

export interface SupportSlice {
  /** Newest first. */
  opinions: Opinion[];
}

export const seedSupport = (): SupportSlice => ({ opinions: [] });
